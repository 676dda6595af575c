#include "game/net/web/BaseHttp.h"

#include "game/net/web/Http.h"

namespace Web {

std::string BaseHttp::ToString() const {
    return Dump({.status = concat(statusCode),
                 .outcome = concat("[Message] ", message, "\n[Text] ", mask),
                 .userDataLabel = "[UserData]",
                 .mode = async ? "[Mode] Async" : "[Mode] Sync"},
                responseHeaders);
}

void BaseHttp::Fail(std::string_view reason) {
    message = reason;
    exception = Failure{message};
}

void BaseHttp::OnCompleted() {
    StopTimer();
    std::exchange(callback, {}).callIfSet(*this);
}

Ref<Component> BaseHttp::Host() const { return Http::destroyed() ? nullptr : Http::Instance(); }

} // namespace Web

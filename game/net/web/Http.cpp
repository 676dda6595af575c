#include "game/net/web/Http.h"

#include "game/net/protocol/CHttp.h"
#include "game/net/web/Transports.h"

namespace Web {

DESCRIBE(Http, OnRecvBrowserMsg)

void Http::Request(const Ref<BaseHttp>& exchange, RequestSetup setup) {
    exchange->method = toUpper(setup.method);
    exchange->url = std::move(setup.url);
    exchange->data = std::move(setup.data);
    exchange->userAgent() = std::move(setup.userAgent);
    exchange->async = setup.async;
    exchange->callback = std::move(setup.callback);
    exchange->userData = std::move(setup.userData);
    exchange->AddHeaders(setup.options);
    exchange->Request();
}

void Http::OnRecvBrowserMsg(const std::string& msg) {
    BrowserHttp::OnRecvBrowserMsg(msg);
    WebProtocol::CHttp::OnRecvBrowserMsg(msg);
}

void Http::whenCreated() { HostingPage::LoadScriptLibrary(); }

} // namespace Web

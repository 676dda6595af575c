#include "game/net/protocol/CHttpImp.h"

#include "engine/render/Texture.h"
#include "game/net/protocol/CHttp.h"

namespace WebProtocol {

Ref<Texture> CHttpImp::respTexture() const {
    const Result<Image> image = Image::decode(respBytes);
    return image ? make<Texture>(*image) : nullptr;
}

std::string CHttpImp::ToString() const {
    constexpr int longestShownText = 10000;
    const std::string_view result = unitCount(respText) > longestShownText ? "To Many Info" : mask;
    return Dump({.status = statusCode,
                 .outcome = concat("[Error] ", error, "\n[Result] ", result),
                 .userDataLabel = "[userData]",
                 .mode = async ? "[AsyncMode] True" : "[AsyncMode] False"},
                respHeaders);
}

void CHttpImp::OnComplete() {
    StopTimer();
    std::exchange(callback, {}).callIfSet(*this);
    if (debug) logInfo(ToString());
}

Ref<Component> CHttpImp::Host() const { return CHttp::Instance(); }

} // namespace WebProtocol

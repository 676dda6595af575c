#include "engine/widgets/Translations.h"
#include "game/net/CUIWebService.h"
#include "game/net/CWebCommon.h"
#include "game/net/protocol/CHttp.h"
#include "game/net/protocol/Transports.h"
#include "game/platform/ServerInterface.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"

namespace {

constexpr const char* portalConnectKey = "Main.RequestPortal";

/// Says whether the game may go on.
bool TakePortalStatus(const CJsonValue& status, bool showMaintain) {
    CUIWebService::m_sAssetURL = status.Get("AssetPathAndroid", "");
    if (const std::string updateUrl = status.Get("update_url", ""); !updateUrl.empty()) {
        CUIWebService::ShowVersionDialog(updateUrl);
        return false;
    }
    if (!showMaintain || !status.Get<bool>("maintain")) return true;
    CUIManager::Instance()->ShowMaintain(status.Get("maintain_content", ""), status.Get("maintain_time", ""),
                                         status.Get("maintain_url", ""));
    return false;
}

} // namespace

void Main::RequestPortal(bool first_connect, bool showMaintain, bool checkConnect,
                         Callback<void(const CJsonValue&)> onFinished, const std::string& connectText) {
    const Action tryAgain{
        this, [=, this] { RequestPortal(first_connect, showMaintain, checkConnect, onFinished, connectText); }};
    if (first_connect && checkConnect && !CWebCommon::IsConnectedToInternet())
        return CUIManager::Instance()->UIReconnect(tryAgain);

    const auto onReply = [=](const WebProtocol::CHttpImp& http) {
        if (first_connect) CUIManager::Instance()->CloseConnect(portalConnectKey);
        if (!http.error.empty()) return CUIManager::Instance()->UIReconnect(tryAgain);
        const CJsonValue status(http.respText);
        if (TakePortalStatus(status, showMaintain)) onFinished.callIfSet(status);
    };
    if (first_connect) CUIManager::Instance()->UIConnect(portalConnectKey, 0, connectText);
    WebProtocol::CHttp::Request<WebProtocol::CHttpImp_WWW>({.url = CUIWebService::m_sPortalURL + "status/publicInfo",
                                                            .data = {{"revision", ServerInterface::Version()},
                                                                     {"platform", Platform()},
                                                                     {"language", Translations::language()}},
                                                            .debug = false,
                                                            .callback = {this, onReply}});
}

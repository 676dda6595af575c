#include "game/net/protocol/CHttp.h"

#include "game/net/HostingPage.h"
#include "game/net/protocol/Transports.h"
#include "game/net/web/Http.h"

namespace WebProtocol {

DESCRIBE(CHttp, OnRecvBrowserMsg)

void CHttp::Request(Transport httpImpType, RequestSetup setup) {
    const Ref<CHttpImp> exchange = httpImpType();
    exchange->url = std::move(setup.url);
    exchange->data = std::move(setup.data);
    exchange->method = std::move(setup.method);
    exchange->userAgent() = std::move(setup.userAgent);
    exchange->language() = std::move(setup.language);
    exchange->async = setup.async;
    exchange->debug = setup.debug;
    exchange->callback = std::move(setup.callback);
    exchange->userData = std::move(setup.userData);
    exchange->AddHeaders(setup.options);
    exchange->DoRequest();
}

void CHttp::OnRecvBrowserMsg(const std::string& msg) { CHttpImp_Browser::OnRecvBrowserMsg(msg); }

void CHttp::whenCreated() {
    // That host prepares the page, and takes its answers for both layers.
    if (HostingPage::Exists()) Web::Http::Instance();
}

} // namespace WebProtocol

#pragma once
#include "game/net/HostingPage.h"
#include "game/net/web/BaseHttp.h"

namespace Web {

/// A POST always sends a form; every other method goes out as a bare GET. A failed exchange has no body.
class WWWHttp : public BaseHttp {
public:
    void Request() override;
    /// Takes the transfer.
    void OnResponse(const Value& outcome) override;
};

/// A general client: it keeps method and headers as they are. An error page is a reply, with a `message`.
class WebRequestHttp : public BaseHttp {
public:
    void Request() override;
    /// Takes the transfer.
    void OnResponse(const Value& outcome) override;
};

/// For an app inside a web page, which makes the request in its place. A failure's text arrives as the body.
class BrowserHttp : public BaseHttp {
public:
    static void OnRecvBrowserMsg(const std::string& msg) { requestList.Answer(msg); }

    void Request() override;
    /// Takes the page's answer, or the text of a failure.
    void OnResponse(const Value& outcome) override;

private:
    static inline PageRequests requestList;
};

} // namespace Web

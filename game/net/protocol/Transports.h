#pragma once
#include "game/net/HostingPage.h"
#include "game/net/protocol/CHttpImp.h"

namespace WebProtocol {

/// The game's transport. A POST without fields and every other method go out as a bare GET. A failed exchange has no
/// body, and the error of one that took too long is "Timeout".
class CHttpImp_WWW : public CHttpImp {
public:
    void DoRequest() override;
    /// Takes the transfer.
    void DoRespond(const Value& outcome) override;
};

/// A general client for the developer tools: it keeps method and headers as they are, and the text of error pages.
class CHttpImp_HttpWebRequest : public CHttpImp {
public:
    void DoRequest() override;
    /// Takes the transfer.
    void DoRespond(const Value& outcome) override;
};

/// For an app inside a web page, which makes the request in its place.
class CHttpImp_Browser : public CHttpImp {
public:
    static void OnRecvBrowserMsg(const std::string& msg) { requestList.Answer(msg); }

    void DoRequest() override;
    /// Takes the page's answer, or the text of a failure.
    void DoRespond(const Value& outcome) override;

private:
    static inline PageRequests requestList;
};

} // namespace WebProtocol

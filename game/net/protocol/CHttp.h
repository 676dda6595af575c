#pragma once
#include "game/foundation/Singleton.h"
#include "game/net/protocol/CHttpImp.h"

namespace WebProtocol {

/// What `CHttp::Request` fills an exchange with; `HttpExchange` and `CHttpImp` explain the fields.
struct RequestSetup {
    std::string url;
    ValueMap data = {};
    std::string method = "GET";
    std::string userAgent = {};
    std::string language = {};
    bool async = true;
    bool debug = true;
    CHttpImp::Handler callback = {};
    ValueList userData = {};
    List<HeaderMap> options = {}; ///< further headers; a later one replaces an earlier one of its name
};

/// Starts exchanges, and hosts their routines so that they outlive the scene.
class CHttp : public Singleton<CHttp> {
public:
    static void Request(Transport httpImpType, RequestSetup setup);
    template<class T> static void Request(RequestSetup setup) { Request(TransportOf<T>, std::move(setup)); }

    /// Takes the hosting page's answer to a request of `CHttpImp_Browser`.
    static void OnRecvBrowserMsg(const std::string& msg);

protected:
    void whenCreated() override;

private:
    static const Type description;
};

} // namespace WebProtocol

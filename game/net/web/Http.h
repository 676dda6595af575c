#pragma once
#include "game/foundation/CDaemonOf.h"
#include "game/net/web/BaseHttp.h"

namespace Web {

/// What `Http::Request` fills an exchange with; `HttpExchange` and `BaseHttp` explain the fields.
struct RequestSetup {
    std::string method = "GET";
    std::string url;
    ValueMap data = {};
    std::string userAgent = {};
    bool async = true;
    BaseHttp::Handler callback = {};
    ValueList userData = {};
    List<HeaderMap> options = {}; ///< further headers; a later one replaces an earlier one of its name
};

/// Starts exchanges and hosts their routines. It lives on the daemon object, where the hosting page's answers arrive.
class Http : public CDaemonOf<Http> {
public:
    /// Fills and starts a new exchange of some transport.
    static void Request(const Ref<BaseHttp>& exchange, RequestSetup setup);
    template<class T> static void Request(RequestSetup setup) { Request(make<T>(), std::move(setup)); }

    /// Takes the page's answer to a request of either web layer.
    void OnRecvBrowserMsg(const std::string& msg);

protected:
    void whenCreated() override;

private:
    static const Type description;
};

} // namespace Web

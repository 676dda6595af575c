#pragma once
#include "game/net/CWebCommon.h"
#include "game/net/HttpExchange.h"

/// A second, self-contained web layer beside `WebProtocol`. The game's own requests don't use it.
namespace Web {

/// The cookies and helpers of this layer. All ports of a host share their cookies.
class Utils : public WebHelpersWithCookies<CookieJar::Ports::together> {};

/// One exchange, from the request to the reply. A transport derives from it.
class BaseHttp : public HttpExchange {
public:
    using Handler = Callback<void(const BaseHttp&)>;

    /// Starts the exchange.
    virtual void Request() = 0;
    /// Fills the reply fields and completes. Each transport says what `outcome` is.
    virtual void OnResponse(const Value& outcome) = 0;
    std::string ToString() const override;

    const std::string& ResponseText() const { return responseBytes; }

    Handler callback; ///< called once, when the exchange ends

    std::optional<Failure> exception;
    std::string message; ///< the error text; empty after a success
    int statusCode = 0;
    HeaderMap responseHeaders; ///< read them with `FindHeader`
    std::string responseBytes;

protected:
    void Fail(std::string_view reason);
    void OnCompleted();

    Ref<Component> Host() const override;
    void Respond(const Value& outcome) final { OnResponse(outcome); }
};

} // namespace Web

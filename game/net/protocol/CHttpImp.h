#pragma once
#include "game/net/HttpExchange.h"

namespace engine {
class Texture;
}

namespace WebProtocol {

/// One exchange of the game's web service, from the request to the reply. A transport derives from it.
class CHttpImp : public HttpExchange {
public:
    using Handler = Callback<void(const CHttpImp&)>;

    CHttpImp() { language().clear(); }

    std::string& language() { return headers["Language"]; }
    /// Decodes `respBytes`; nothing when they are no picture.
    Ref<Texture> respTexture() const;

    /// Starts the transfer.
    virtual void DoRequest() = 0;
    /// Fills the reply fields and completes. Each transport says what `outcome` is.
    virtual void DoRespond(const Value& outcome) = 0;
    std::string ToString() const override;

    Handler callback;  ///< called once, when the exchange ends
    bool debug = true; ///< whether the exchange is written to the log then

    std::string statusCode; ///< in the transport's own words
    HeaderMap respHeaders;  ///< read them with `FindHeader`
    std::string respBytes;
    std::string respText;
    std::string error; ///< empty after a success

protected:
    void OnComplete();

    Ref<Component> Host() const override;
    void Respond(const Value& outcome) final { DoRespond(outcome); }
};

/// A kind of transport: `TransportOf<CHttpImp_WWW>`.
using Transport = Ref<CHttpImp> (*)();
template<class T> Ref<CHttpImp> TransportOf() { return make<T>(); }

} // namespace WebProtocol

#pragma once
#include "game/net/WebTypes.h"

namespace engine {
class HttpTransfer;
struct HttpCall;
} // namespace engine
class CookieJar;

/// A form field of raw bytes; the other fields are texts.
struct FormBytes : Object {
    std::string bytes;
};

/// The value of a header whatever the letter case of its name; nullptr when there is none.
const std::string* FindHeader(const HeaderMap& headers, std::string_view name);

/// The request side of one HTTP exchange, and the steps that the transports of both web layers are made of.
/// Everything happens on the main thread.
///
/// The game's requests come down to it through four others: `CUIWebService` shows the player that something is under
/// way, `CWebService` knows the servers and the token, `CHttp` starts a `CHttpImp`, and that fills in this. Below it
/// lies the engine's `HttpTransfer`. An exchange is used once: when a request is lost, `CUIWebService` makes a new one.
class HttpExchange : public Object {
public:
    std::string url; ///< a transport may append a query
    std::string method = "GET";
    ValueList userData;
    int timeout = 30000; ///< milliseconds of the real clock, for connection and body together
    bool async = true;   ///< false blocks the caller until the exchange has ended
    ValueMap data;       ///< the form fields
    HeaderMap headers{{"Content-Type", "application/x-www-form-urlencoded"}, {"User-Agent", ""}};

    std::string& contentType() { return headers["Content-Type"]; }
    std::string& userAgent() { return headers["User-Agent"]; }
    bool IsPost() const { return equalsIgnoringCase(method, "POST"); }
    void AddHeaders(const List<HeaderMap>& collections);

    /// The exchange for the log, with every secret masked.
    virtual std::string ToString() const = 0;

protected:
    enum class EmptyForm { becomesGet, isPosted };

    /// The lines of `ToString` in which the layers differ.
    struct DumpLines {
        std::string status, outcome, userDataLabel, mode;
    };
    static constexpr std::string_view mask = "********";

    /// The session-wide component that runs the exchange's routines; nothing while the app quits.
    virtual Ref<Component> Host() const = 0;
    /// Fills the reply fields and completes the exchange. Each transport says what `outcome` is.
    virtual void Respond(const Value& outcome) = 0;

    /// The call of the engine-based transports: anything but a posted form is a bare GET, without the headers.
    HttpCall PlainCall(const CookieJar& cookies, EmptyForm emptyForm);
    /// The call of the general client: any method, always with the headers, and with the text fields only.
    HttpCall GeneralCall(const CookieJar& cookies);
    /// Makes the call, and responds with the transfer when that is done or has been aborted for its time-out.
    void Transfer(HttpCall call);

    /// Under upper-cased names, repeated ones joined by ",", and the status line under "STATUS".
    static HeaderMap JoinedHeadersOf(const HttpTransfer& transfer);
    /// Under the names that the server used.
    static HeaderMap NamedHeadersOf(const HttpTransfer& transfer);
    Result<> StoreCookies(const HttpTransfer& transfer, CookieJar& cookies) const;

    void StartTimer(Action onTimer);
    void StopTimer();

    std::string Dump(const DumpLines& lines, const HeaderMap& replyHeaders) const;

    bool hasTimedOut = false;

private:
    friend class PageRequests;

    void AddCookieHeader(const CookieJar& cookies);
    void AppendQuery(std::string_view query);
    void RunOnHost(const Routine& routine) const;
    Routine RespondWhenDone(Ref<HttpTransfer> transfer);
    Routine CallAfterTimeout(Action onTimer);

    Routine timer;
};

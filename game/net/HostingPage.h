#pragma once
#include "game/net/HttpExchange.h"

/// The web page that the app runs inside. Whatever embeds the app fills this in; anywhere else it stays empty.
struct HostingPage {
    /// Runs a script in the page. Scripts reach the app through the page's `sendToApp(object, operation, text)`.
    static inline Callback<void(const std::string& script)> evaluate;
    /// Where the page gets its request library when it has none, and the integrity digest that the file must have.
    static inline std::string libraryUrl, libraryDigest;

    static bool Exists() { return static_cast<bool>(evaluate); }
    /// Does nothing outside a page, or without a digest.
    static void LoadScriptLibrary();
};

/// What the page reports of a request.
struct PageAnswer {
    explicit PageAnswer(const Value& message);

    int status;
    std::string text;
    HeaderMap headers;
};

/// The exchanges that wait for the page, by request id. Each gets its answer or its time-out, never both.
class PageRequests {
public:
    /// The exchange responds with the page's parsed message or with the text of a failure.
    void Send(HttpExchange& exchange);
    void Answer(const std::string& msg);

private:
    void Finish(const std::string& requestID, const Value& outcome);

    Dictionary<std::string, Ref<HttpExchange>> waiting;
};

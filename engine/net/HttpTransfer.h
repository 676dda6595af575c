#pragma once
#include "engine/core/Core.h"

namespace engine {

struct HttpHeader {
    std::string name, value;
};

/// What to ask of a web server.
struct HttpCall {
    std::string url; ///< http or https; certificates are always checked
    std::string method = "GET";
    /// A call with headers of its own follows no redirect, since they may hold a secret meant for this server alone.
    List<HttpHeader> headers = {};
    std::string body = {}; ///< sent with "POST" only
    /// A longer reply, counted with its headers, ends with `HttpTransfer::tooLongError`.
    std::int64_t mostBytes = 16 << 20;
    /// A file of the certificates to trust in place of the system's.
    std::string trustedCertificates = {};
};

/// One HTTP exchange or download. It goes on by itself, in every frame and between them, and has no time limit: whoever
/// starts it decides when to `abort`. As the app pauses or quits, what it has posted gets up to a second to be
/// answered.
///
///     const Ref<HttpTransfer> download = HttpTransfer::start({.url = address});
///     co_await download;
///     if (download->error().empty()) use(download->body());
///
/// While the clocks are driven by hand, frames outrun any server. Each frame then begins by waiting for the transfers
/// under way, so a reply always arrives in the frame after its request. A server that is slow on purpose says so in
/// the header `heldHeader`, and its reply isn't waited for until the real clock has moved on by that much.
class HttpTransfer final : public Pending {
public:
    static constexpr std::string_view heldHeader = "X-Held-Seconds";
    static constexpr std::string_view noHostError = "couldn't connect to host";
    static constexpr std::string_view noNetworkError = "connect failed: ENETUNREACH (Network is unreachable)";
    static constexpr std::string_view timeoutError = "The operation has timed out.";
    static constexpr std::string_view abortedError = "The request was aborted.";
    static constexpr std::string_view tooLongError = "The reply is longer than expected.";
    static constexpr std::string_view insecureRedirectError = "A secure address leads to one that isn't.";

    /// Never done before the next frame or pause, whatever goes wrong.
    static Ref<HttpTransfer> start(HttpCall call);
    /// Blocks until the transfer is done, on a connection of its own. When the time is up it ends with `timeoutError`.
    static Ref<HttpTransfer> perform(HttpCall call, int limitMilliseconds);
    ~HttpTransfer() override;

    /// How many transfers are under way.
    static int runningCount() noexcept;
    /// Sleeps between two frames, and meanwhile lets the transfers go on. None is done before the next frame.
    static void sleepFor(double seconds);
    /// Tells hand-driven frames that the server has let go of the replies it held.
    static void expectHeldReplies();

    bool isDone() const override { return done; }
    /// Ends the transfer at once with `abortedError`, unless it is done.
    void abort();

    /// From 0 to 1; 0 until the end when the server doesn't tell the length.
    float progress() const noexcept;
    std::int64_t receivedBytes() const noexcept { return bodyBytes; }

    /// Empty after a success. A final status of 300 or more is an error too, such as "404 Not Found".
    const std::string& error() const noexcept { return failure; }
    /// 0 until a reply begins.
    int status() const noexcept { return statusNumber; }
    /// "HTTP/1.1 200 OK"
    const std::string& statusLine() const noexcept { return firstLine; }
    /// "OK"
    std::string statusName() const;
    /// In the order of arrival, named as the server wrote them.
    const List<HttpHeader>& headers() const noexcept { return replyHeaders; }
    /// What has arrived so far, also of an error page.
    const std::string& body() const noexcept { return received; }
    /// Hands the body over without a copy.
    std::string takeBody() noexcept { return std::move(received); }

private:
    friend class HttpPump;
    template<class T, class... A> friend Ref<T> make(A&&... arguments);
    struct Handles;

    explicit HttpTransfer(HttpCall call);

    void configure();
    /// These three are false when the transfer must end; `failure` then says why.
    bool takeHeaderLine(std::string_view line);
    bool takeBodyPiece(std::string_view bytes);
    bool isWithinLimit();
    bool isOnSecureAddress() const;
    void complete(int libraryCode);
    void finish(std::string_view error);

    const HttpCall call;
    std::unique_ptr<Handles> handles;
    bool done = false;
    double heldUntil = 0; ///< by the real clock
    std::int64_t expectedBytes = 0, headerBytes = 0, bodyBytes = 0;
    int statusNumber = 0;
    std::string firstLine, received, failure;
    List<HttpHeader> replyHeaders;
};

} // namespace engine

#include "game/net/protocol/Transports.h"
#include "engine/crypto/Crypto.h"
#include "engine/scene/World.h"
#include "game/net/CWebService.h"
#include "game/net/protocol/CHttp.h"
#include "game/net/web/Encryption.h"
#include "game/net/web/Http.h"
#include "game/net/web/Transports.h"
#include "game/net/web/WebAPI.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PracticeServer.h"
#include "tests/support/Recorder.h"

namespace {

using WebProtocol::CHttpImp, WebProtocol::CHttpImp_Browser, WebProtocol::CHttpImp_HttpWebRequest,
    WebProtocol::CHttpImp_WWW;

class Transports : public EngineTest {
protected:
    ~Transports() override { HostingPage::evaluate = nullptr; }

    /// These start an exchange and run a frame. Each completion is added to `replies` or `webReplies`.
    template<class T> void send(WebProtocol::RequestSetup setup) {
        setup.callback = {nullptr, [this](const CHttpImp& http) { replies.add(&http); }};
        WebProtocol::CHttp::Request<T>(setup);
        frame();
    }
    template<class T> void sendByWeb(Web::RequestSetup setup) {
        setup.callback = {nullptr, [this](const Web::BaseHttp& http) { webReplies.add(&http); }};
        Web::Http::Request<T>(setup);
        frame();
    }
    /// "POST /path [fields]", and whether the exchange's own headers came along.
    std::string lastSent() const {
        const Value sent = recorder.last();
        return concat(sent["method"].text(), ' ', sent["target"].text(), ' ', toJson(sent["form"]),
                      sent["headers"]["User-Agent"] == "agent" ? " headers" : "");
    }

    void enterPage() {
        HostingPage::evaluate = {nullptr, [this](const std::string& script) { scripts.add(script); }};
    }
    void answerFromPage(const std::string& script) {
        const std::string id = split(script.substr(script.find("requestID: ")), "\"")[1];
        const ValueMap message{
            {"requestID", id}, {"status", 201}, {"header", "A: 1\r\nnoise\r\nA : b:c \r\n"}, {"text", "hi"}};
        EXPECT_TRUE(World::send("#Daemon", "OnRecvBrowserMsg", {toJson(message)}));
    }

    Recorder recorder;
    List<Ref<const CHttpImp>> replies;
    List<Ref<const Web::BaseHttp>> webReplies;
    List<std::string> scripts;
};

} // namespace

TEST_F(Transports, EachPutsMethodFieldsAndHeadersOnTheWireInItsOwnWay) {
    const Ref<FormBytes> raw = make<FormBytes>();
    raw->bytes = "\t";
    const ValueMap fields{{"a", "x y"}, {"none", nullptr}, {"n", 7}, {"raw", raw}};
    const std::string url = recorder.url() + "/p";

    send<CHttpImp_WWW>({url, fields, "post", "agent"});
    EXPECT_EQ(lastSent(), R"(POST /p [["a","x y"],["raw","\t"]] headers)");
    send<CHttpImp_WWW>({url, {}, "POST", "agent"});
    EXPECT_EQ(lastSent(), "GET /p []");
    send<CHttpImp_WWW>({url + "?q", {{"a", "x y"}, {"n", 7}}, "PUT", "agent"});
    EXPECT_EQ(lastSent(), "GET /p?q&a=x+y&n=7 []");

    send<CHttpImp_HttpWebRequest>({url, fields, "POST", "agent"});
    EXPECT_EQ(lastSent(), R"(POST /p [["a","x y"]] headers)");
    send<CHttpImp_HttpWebRequest>({url, fields, "put", "agent"});
    EXPECT_EQ(lastSent(), "PUT /p?a=x+y [] headers");
    EXPECT_THAT(logged.back(), HasSubstr("/p?a=********\n"));

    sendByWeb<Web::WWWHttp>({"post", url, {}, "agent"});
    EXPECT_EQ(lastSent(), "POST /p [] headers");
    sendByWeb<Web::WebRequestHttp>({.url = url + "?q", .data = fields, .options = {{{"User-Agent", "agent"}}}});
    EXPECT_EQ(lastSent(), "GET /p?q&a=x+y [] headers");
}

TEST_F(Transports, OnlyTheGeneralClientsKeepAnErrorPage) {
    recorder.answer("sorry", {{"X-Why", "a"}, {"X-Why", "b"}}, 404);
    send<CHttpImp_WWW>({recorder.url()});
    send<CHttpImp_HttpWebRequest>({recorder.url()});
    sendByWeb<Web::WWWHttp>({.url = recorder.url()});
    sendByWeb<Web::WebRequestHttp>({.url = recorder.url()});

    EXPECT_EQ(concat(replies[0]->statusCode, '|', replies[0]->error, '|', replies[0]->respText),
              "HTTP/1.0 404 Not Found|404 Not Found|");
    EXPECT_EQ(replies[0]->respHeaders.valueOr("X-WHY"), "a,b");
    EXPECT_EQ(concat(replies[1]->statusCode, '|', replies[1]->error, '|', replies[1]->respText),
              "NotFound|404 Not Found|sorry");
    EXPECT_TRUE(replies[1]->respHeaders.contains("X-Why"));
    EXPECT_EQ(concat(webReplies[0]->statusCode, webReplies[0]->exception.has_value(), webReplies[0]->ResponseText()),
              "404true");
    EXPECT_EQ(concat(webReplies[1]->statusCode, webReplies[1]->exception.has_value(), webReplies[1]->ResponseText()),
              "404falsesorry");
}

TEST_F(Transports, TimeOutOnceAfterThirtySecondsWhileGameTimeStandsStill) {
    PracticeServer server;
    server.order("always stall *");
    Clocks::scaled.speed = 0;
    send<CHttpImp_WWW>({server.url()});
    send<CHttpImp_HttpWebRequest>({server.url()});
    sendByWeb<Web::WWWHttp>({.url = server.url()});
    sendByWeb<Web::WebRequestHttp>({.url = server.url()});
    runFor(29.5f);
    EXPECT_EQ(replies.size() + webReplies.size(), 0);
    runFor(1);
    server.order("release");
    runFor(1);

    ASSERT_EQ(replies.size(), 2);
    EXPECT_EQ(replies[0]->error, "Timeout");
    EXPECT_THAT(replies[0]->respHeaders, IsEmpty());
    EXPECT_EQ(replies[1]->error, "The request was aborted.");
    ASSERT_EQ(webReplies.size(), 2);
    for (const auto& reply : webReplies) EXPECT_EQ(reply->message, "Web request timed out");
}

TEST_F(Transports, WaitingFormAnswersBeforeItReturns) {
    PracticeServer server;
    server.addFile("note", "hello");
    const auto fetch = [&](int timeout) {
        const Ref<CHttpImp> http = make<CHttpImp_WWW>();
        http->url = server.url() + "/note";
        http->async = false;
        http->timeout = timeout;
        http->DoRequest();
        return http->respText + http->error;
    };
    EXPECT_EQ(fetch(30000), "hello");
    server.order("stall note");
    EXPECT_EQ(fetch(20), "Timeout");
}

TEST_F(Transports, CookiesNeverGrowPastWhatAServerReads) {
    const std::string url = recorder.url();
    for (int i = 0; i < 100; ++i) CWebCommon::SetCookies(url, {{concat("c", i), std::string(100, 'x'), "", "/"}});
    EXPECT_LE(CWebCommon::GetCookieHeader(url).size(), 4096u);
    EXPECT_THAT(CWebCommon::GetCookieHeader(url), testing::HasSubstr("c99="));
    CWebCommon::SetCookies(url, {{"huge", std::string(9000, 'x'), "", "/"}});
    EXPECT_THAT(CWebCommon::GetCookieHeader(url), testing::EndsWith(std::string(100, 'x')));
    EXPECT_THAT(CWebCommon::GetCookieHeader(url), testing::Not(testing::HasSubstr("huge")));
}

TEST_F(Transports, CookiesGoBackToTheirHost) {
    const WebProtocol::RequestSetup post{recorder.url() + "/a/b", {{"x", "1"}}, "POST"};
    recorder.answer("{}", {{"Set-Cookie", "old=1; Path=/; Expires=Wed, 21 Oct 2015 07:28:00 GMT, id=a%20b"},
                           {"Set-Cookie", "foreign=1; Domain=example.org"}});
    send<CHttpImp_WWW>(post);
    recorder.answer("{}", {{"set-cookie", "OLD=2; path=/"}});
    send<CHttpImp_HttpWebRequest>(post);
    EXPECT_EQ(recorder.last()["headers"]["Cookie"], "old=1; id=a%20b");
    EXPECT_EQ(CWebCommon::GetCookieHeader(recorder.url() + "/other"), "OLD=2; id=a%20b");
    EXPECT_EQ(CWebCommon::CookesToJson(*CWebCommon::GetCookies(recorder.url())), R"({"OLD":"2","id":"a b"})");

    sendByWeb<Web::WWWHttp>({.url = recorder.url()});
    EXPECT_EQ(CWebCommon::GetCookieHeader("http://127.0.0.1:1/"), "");
    EXPECT_EQ(Web::Utils::GetCookieHeader("http://127.0.0.1:1/"), "OLD=2");

    recorder.answer("body", {{"Set-Cookie", "no value"}});
    send<CHttpImp_WWW>(post);
    EXPECT_NE(replies.back()->error, "");
    EXPECT_EQ(replies.back()->respText, "body");
}

TEST_F(Transports, LogSaysWhenAReplyIsTooLongToShow) {
    for (const int length : {10000, 10001}) {
        recorder.answer(std::string(length, 'x'));
        send<CHttpImp_WWW>({recorder.url()});
        EXPECT_THAT(logged.back(), HasSubstr(length > 10000 ? "[Result] To Many Info\n" : "[Result] ********\n"));
    }
}

TEST_F(Transports, BrowserOnesFailOutsideAPage) {
    send<CHttpImp_Browser>({"http://x/"});
    sendByWeb<Web::BrowserHttp>({.url = "http://x/"});
    EXPECT_EQ(replies[0]->error, "Request failed. CHttpImp_Browser only works in browser.");
    EXPECT_EQ(webReplies[0]->ResponseText(), replies[0]->error);
}

TEST_F(Transports, BrowserOnesGetThePagesAnswerOrTheTimeOutButNotBoth) {
    enterPage();
    send<CHttpImp_Browser>({"http://x/\"+evil"});
    sendByWeb<Web::BrowserHttp>({.url = "http://x/"});
    ASSERT_EQ(scripts.size(), 2);
    EXPECT_THAT(scripts[0], HasSubstr(R"("url":"http://x/\"+evil")"));

    answerFromPage(scripts[0]);
    runFor(31);
    answerFromPage(scripts[1]);
    ASSERT_EQ(replies.size(), 1);
    EXPECT_EQ(replies[0]->statusCode + replies[0]->respText + replies[0]->error, "201hi");
    EXPECT_EQ(replies[0]->respHeaders, (HeaderMap{{"A", "b:c"}}));
    ASSERT_EQ(webReplies.size(), 1);
    EXPECT_EQ(webReplies[0]->ResponseText(), "Timeout");
}

TEST(CWebCommon, BuildsAndParsesQueries) {
    EXPECT_EQ(CWebCommon::BuildQueryString({{"a", "1&2"}, {"b", true}, {"c", 1.5}}), "a=1%262&b=True&c=1.5");
    EXPECT_EQ(CWebCommon::ParseUrlQueryString("http://x/??a=1&lone&b=1=2&a=%20"), (HeaderMap{{"a", "%20"}}));
    EXPECT_EQ(CWebCommon::GetUrlQueryValue("no address?a=1", "a"), "");
}

TEST(WebEncryption, ScramblesSoThatTheKeysUndoIt) {
    const std::string headerKey = "head", bodyKey = "0123456789abcdef", plain = "params={}&qid=and some more";
    std::string buffer = plain;
    Web::Encryption::Encrypt(buffer, headerKey, bodyKey);
    ASSERT_EQ(buffer.size(), plain.size() + 18);

    for (int i = 0; i < 18; ++i) buffer[i] ^= headerKey[i % 4];
    const Md5Digest digest = md5Of(buffer.substr(18));
    EXPECT_EQ(buffer.substr(1, 17), '\0' + std::string(digest.begin(), digest.end()));
    for (std::size_t i = 0; i < plain.size(); ++i) EXPECT_EQ(buffer[18 + i] ^ bodyKey[(buffer[0] + i) % 16], plain[i]);

    EXPECT_THAT(WebService::CWebService::EncryptPostData("", headerKey, bodyKey),
                testing::MatchesRegex("[0-9A-F]{36}"));
}

TEST(WebAPI, SharesTheGameServersAddressAndSendsNothing) {
    WebAPI api;
    EXPECT_TRUE(api.Initialize("http://x/") && api.IsInitialized());
    EXPECT_EQ(WebService::CWebService::m_sBaseURL, "http://x/");

    WebMsg message("a/b");
    EXPECT_EQ(message.MsgName(), "WebMsg");
    EXPECT_TRUE(api.Request(message, {}, {}));
    EXPECT_EQ(HttpTransfer::runningCount(), 0);
}

#include "game/net/CWebService.h"

#include "engine/device/Device.h"
#include "engine/net/Reachability.h"
#include "engine/widgets/text/Translations.h"
#include "game/net/CUIWebService.h"
#include "game/session/Main.h"
#include "tests/support/Dialogs.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Recorder.h"

namespace {

using WebService::CWebService;
using WebService::CWebServiceResult;

class WebServiceOnTheWire : public EngineTest {
protected:
    WebServiceOnTheWire() {
        instantiate("UI/Root");
        CWebService::m_sBaseURL = recorder.url() + "/game/";
        CWebService::m_sPortalURL = recorder.url() + "/portal/";
    }
    ~WebServiceOnTheWire() override { CWebService::eventHandler.clear(); }

    /// What the handler got, if it was called.
    std::optional<CWebServiceResult> request(const WebService::PostJson& post = {},
                                             std::optional<std::string> guid = "id",
                                             const WebService::Options& options = {}) {
        std::optional<CWebServiceResult> result;
        CWebService::Request("a/b", post, guid, {nullptr, [&](const CWebServiceResult& reply) { result = reply; }},
                             options);
        frame();
        return result;
    }
    void subscribe() {
        CWebService::eventHandler +=
            {nullptr, [this](CWebService::eEvent e, const std::string& url, const std::string& o) {
                 events.add(concat(e, ' ', url, ' ', o));
             }};
    }

    Recorder recorder;
    List<std::string> events;
};

} // namespace

TEST_F(WebServiceOnTheWire, PostsTheFormWithTheGameHeaders) {
    Device::facts().platform = "Android";
    Device::facts().appVersion = "2.10.3";
    Device::facts().model = "Slate 7";
    Connectivity::reachability = Reachability::carrier;
    request({{"name", "a&b=c +龙"}, {"n", 2}});

    const Value sent = recorder.last();
    EXPECT_EQ(sent["method"], "POST");
    EXPECT_EQ(sent["target"], "/game/a/b");
    EXPECT_EQ(toJson(sent["form"]), R"([["params","{\"name\":\"a&b=c +龙\",\"n\":2}"],["qid","id"]])");
    const ValueMap headers{{"Content-Type", "application/x-www-form-urlencoded"},
                           {"User-Agent", "Android"},
                           {"Language", Translations::language()},
                           {"GAME_VERSION", "2.10.3"},
                           {"GAME_TOKEN", "-"},
                           {"NETWORK_TYPE", "Carrier"},
                           {"DEVICE_UID", Main::GetMachineID()},
                           {"DEVICE_MODEL", "Slate 7"},
                           {"Cookie", nullptr}};
    for (const auto& [name, value] : headers) EXPECT_EQ(sent["headers"][name], value) << name;

    request("", std::nullopt, {WebService::Option::None, WebService::Option::Portal});
    EXPECT_EQ(recorder.last()["target"], "/portal/a/b");
    EXPECT_EQ(toJson(recorder.last()["form"]), R"([["params",""]])");
}

TEST_F(WebServiceOnTheWire, RepeatsTheRequestIdOnlyForRequestsThatAreSentAgain) {
    recorder.answer("", {}, 502);
    CUIWebService::RequestWithConnectUI("a/b", {{"n", 1}}, true, true);
    frame();
    recorder.answer("{}");
    confirmDialog();
    frame();
    CUIWebService::RequestWithConnectUI("a/b", {{"n", 1}}, true, true);
    frame();
    CUIWebService::RequestWithConnectUI("a/b", {}, true, false);
    frame();

    const ValueList sent = recorder.requests();
    ASSERT_EQ(sent.size(), 4);
    EXPECT_THAT(sent[0]["form"].list()[1].list()[1].text(),
                testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
    EXPECT_EQ(sent[1]["form"], sent[0]["form"]);
    EXPECT_NE(sent[2]["form"], sent[0]["form"]);
    EXPECT_EQ(toJson(sent[3]["form"]), R"([["params","{}"],["qid",""]])");
}

TEST_F(WebServiceOnTheWire, TakesTokenAndDateEvenFromAnErrorReply) {
    recorder.answer("{}", {{"Date", "some day"}});
    EXPECT_TRUE(request());
    EXPECT_FALSE(CWebService::isTimeSynced());

    recorder.answer(R"({"error":3})", {{"token", "fresh"}, {"date", "Sun, 09 Sep 2001 01:46:40 GMT"}}, 500);
    const std::optional<CWebServiceResult> failed = request();
    EXPECT_EQ(failed->errorCode(), "500 Internal Server Error");
    EXPECT_EQ(failed->ResultCode(), 0);
    Clocks::skip(60);
    EXPECT_EQ(CWebService::tServerTime(), 1000000060);

    recorder.answer(R"({"error":3})", {{"token", std::string(9000, 'x')}});
    request();
    EXPECT_EQ(request()->ResultCode(), 3);
    EXPECT_EQ(recorder.last()["headers"]["GAME_TOKEN"], "fresh") << "A longer one would be turned away.";
}

TEST_F(WebServiceOnTheWire, WithholdsRepliesThatRaiseAnEvent) {
    recorder.answer(R"({"AuthFail":true})");
    EXPECT_TRUE(request()) << "Nobody subscribes yet.";

    subscribe();
    struct Case {
        const char* body;
        bool reachesHandler;
        List<std::string> events;
    };
    const Case cases[] = {
        {R"({"AuthFail":false})", true, {}},
        {R"({"AuthFail":true})", false, {"1 a/b AuthFail"}},
        {R"({"VersionRequired":"1.0.0"})", true, {}},
        {R"({"VersionRequired":"0.10"})", true, {}},
        {R"({"VersionRequired":"1.0.0.0","UpdateUrl":"u"})", false, {"2 a/b u"}},
        {R"({"VersionRequired":"2.0","AuthFail":1})", false, {"1 a/b AuthFail", "2 a/b "}},
        {R"({"VersionRequired":"soon"})", false, {"0 a/b "}},
    };
    for (const Case& each : cases) {
        recorder.answer(each.body);
        EXPECT_EQ(request().has_value(), each.reachesHandler) << each.body;
        EXPECT_EQ(std::exchange(events, {}), each.events) << each.body;
    }
    EXPECT_EQ(CWebService::versionRequired(), "2.0");
    EXPECT_FALSE(CWebService::CheckVersion());
    EXPECT_EQ(logged.back(), "Version 2.0 requiered");
}

TEST_F(WebServiceOnTheWire, OfflineAnswersAtOnceAndSendsNothing) {
    Connectivity::reachability = Reachability::none;
    bool answered = false;
    CWebService::Request("a/b", {}, "",
                         {nullptr, [&](const CWebServiceResult& result) { answered = result.IsNoConnection(); }});
    EXPECT_TRUE(answered);
    frame();
    EXPECT_THAT(recorder.requests(), IsEmpty());
}

TEST_F(WebServiceOnTheWire, LogsEveryRequestAndNoSecret) {
    recorder.answer(R"({"password":"secret"})", {{"Token", "secret"}, {"Set-Cookie", "id=secret"}});
    request({{"receipt", "secret"}});
    request({{"password", "secret"}});
    ASSERT_EQ(recorder.last()["headers"]["Cookie"], "id=secret");

    EXPECT_THAT(logged.back(), HasSubstr("/game/a/b\n[Status] HTTP/1.0 200 OK \n[Post]\n\tparams: ********\n"));
    EXPECT_THAT(logged.back(), HasSubstr("\tGAME_VERSION: 1.0.0\n"));
    EXPECT_THAT(join(logged, ""), testing::Not(HasSubstr("secret")));
}

TEST_F(WebServiceOnTheWire, ConsoleCommandsShowAndSetTheAddress) {
    EXPECT_TRUE(CWebService::CommandHandler("SetWeb http://elsewhere/"));
    EXPECT_TRUE(CWebService::CommandHandler("setweburl"));
    EXPECT_TRUE(CWebService::CommandHandler("webinfo"));
    EXPECT_FALSE(CWebService::CommandHandler(""));
    EXPECT_THAT(logged, testing::IsSupersetOf(
                            {"Usage: SetWebURL [URL]", "Web Service URL: http://elsewhere/", "Server Time: N/A"}));
}

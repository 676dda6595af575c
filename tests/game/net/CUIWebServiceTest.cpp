/*
 * These tests send requests through the screens' web service to a test server that has been
 * ordered to stall, cut, refuse or garble replies. They follow each request to its end: a handler
 * is called, a dialog asks to try again, or the player lands in the login scene. The fixture
 * writes down what the handlers receive, and the server's counter shows how often a request took
 * effect. A table covers the single mishaps by reconnect mode, and separate tests cover sequences,
 * session changes, overlays and downloads. The last test mixes mishaps over a thousand requests.
 */
#include "game/net/CUIWebService.h"

#include "engine/device/Device.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/text/Translations.h"
#include "game/ui/framework/CUIManager.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ServerTest.h"

namespace {

using enum ReconnectType;
using WebService::CWebServiceResult;

class ScreenRequests : public ServerTest {
protected:
    // The login scene must exist before a failure can lead there, and InitEvent has to run before
    // a session ends, since it subscribes the handler that logs out.
    ScreenRequests() {
        addFile("Scenes/LoginScene_s2.scene", "Login");
        CUIWebService::InitEvent();
        server.logIn();
    }

    /// What its handlers are called with is added to `calls`.
    void request(ReconnectType mode = ReconnectWithUI, float delay = 0, Action onTimeOut = {}) {
        // A reply without a count is written down as "count 0", which is how a garbled one shows
        // up in the expected endings.
        const auto onResult = [this](const CWebServiceResult& result) {
            calls.add(concat("count ", result.jsonValue().Get<int>("count")));
        };
        const auto onError = [this](int errorId) { calls.add(concat("error ", errorId)); };
        CUIWebService::RequestWithConnectUI("login/test", {}, delay, mode, {nullptr, onResult}, {nullptr, onError},
                                            onTimeOut);
    }
    Action note(std::string call) {
        return {nullptr, [this, call] { calls.add(call); }};
    }
    Callback<void(const std::string&)> noteText() {
        return {nullptr, [this](const std::string& text) { calls.add(text); }};
    }

    static bool isConnecting() { return CUIManager::Instance()->IsAnyConnectCount(); }
    // Matches exactly one open dialog with that text, so a second dialog on top fails as well.
    static auto Shows(const char* textKey) { return ElementsAre(Translations::text(textKey)); }
    // Runs on until things are quiet. Tests that need to see the state straight after the click
    // call confirmDialog themselves.
    void confirm() {
        confirmDialog();
        settle();
    }
    /// Where a failure has led.
    std::string ending() const {
        // Both ways out end in the same scene, and the log entry tells a logout from a plain
        // return to login. Elsewhere the ending is what the handlers were called with, and it is
        // empty as long as none was.
        if (Scenes::currentName() == "LoginScene_s2") return logged.contains("Login Out") ? "logout" : "login scene";
        return join(calls, ", ");
    }

    List<std::string> calls;
};

struct Outcome {
    const char* name;
    const char* order;
    ReconnectType mode;
    const char* dialog; ///< the text key of the one that appears, and is confirmed
    const char* ending;
};

class RequestOutcome : public ScreenRequests, public testing::WithParamInterface<Outcome> {};

// GoogleTest finds this by its name and prints the order for a failing case in place of the raw
// bytes.
void PrintTo(const Outcome& outcome, std::ostream* out) { *out << outcome.order; }

// A first reply of rubbish is taken as an answer without a count. When both error members are
// present, the session code 9999 wins over 1004. A cut reply prompts even in the automatic and
// logout modes and is then sent again, and its count of 1 shows that the server applied it once.
// After two stalls the automatic mode still gets through without a dialog.
const Outcome outcomes[] = {
    {"Success", "pass *", NoReconnect, nullptr, "count 1"},
    {"Rubbish", "rubbish *", ReconnectWithUI, nullptr, "count 0"},
    {"OtherErrorMembers", R"(answer * {"error_id":0,"errorcode":5,"count":9})", NoReconnect, nullptr, "count 9"},
    {"ErrorId", "refuse * 1004", NoReconnect, "UI1004", "error 1004"},
    {"SessionCode", R"(answer * {"errorcode":9999,"error_id":1004})", AutoReconnect, "UI1000", "login scene"},
    {"ExpiredToken", "expire", ReconnectWithUI, "LS129", "logout"},
    {"VersionThatIsMet", R"(answer * {"VersionRequired":"1.0","count":9})", NoReconnect, nullptr, "count 9"},
    {"VersionThatIsNone", R"(answer * {"VersionRequired":"x"})", NoReconnect, nullptr, ""},
    {"TimeOutNoReconnect", "stall *", NoReconnect, nullptr, ""},
    {"TimeOutWithPrompt", "stall *", ReconnectWithUI, "LS12", "count 1"},
    {"TimeOutAutomatic", "2x stall *", AutoReconnect, nullptr, "count 1"},
    {"TimeOutLogout", "stall *", Logout, "LS12", "logout"},
    {"OfflineNoReconnect", "offline", NoReconnect, nullptr, ""},
    {"OfflineWithPrompt", "offline", ReconnectWithUI, "LS12", "count 1"},
    {"OfflineLogout", "offline", Logout, "LS12", "logout"},
    {"FailureNoReconnect", "fail *", NoReconnect, nullptr, ""},
    {"FailureWithPrompt", "fail *", ReconnectWithUI, "LS12", "count 1"},
    {"CutAutomatic", "cut *", AutoReconnect, "LS12", "count 1"},
    {"CutLogout", "cut *", Logout, "LS12", "count 1"},
};

INSTANTIATE_TEST_SUITE_P(ScreenRequests, RequestOutcome, testing::ValuesIn(outcomes),
                         [](const auto& info) { return info.param.name; });

} // namespace

TEST_P(RequestOutcome, ShowsItsDialogAndEndsAsItShould) {
    server.order(GetParam().order);
    request(GetParam().mode);
    settle();
    // The overlay must be gone before the dialog is answered, or it would cover the prompt.
    EXPECT_FALSE(isConnecting());
    if (GetParam().dialog) {
        ASSERT_THAT(dialogTexts(), Shows(GetParam().dialog));
        // No handler runs while the dialog is open: even the error handler waits for the player to
        // confirm.
        EXPECT_EQ(ending(), "");
        // The connection must be back before the confirmation, which sends the request. For rows
        // that were never offline this changes nothing.
        server.order("online");
        confirm();
    }
    EXPECT_EQ(ending(), GetParam().ending);
    EXPECT_THAT(dialogTexts(), IsEmpty());
    EXPECT_FALSE(isConnecting());
}

TEST_F(ScreenRequests, CancellingAFailedTransferLogsOut) {
    server.order("fail *");
    request();
    settle();
    cancelDialog();
    settle();
    EXPECT_EQ(ending(), "logout");
}

TEST_F(ScreenRequests, EndOfSessionWithoutSubscriberLeadsToTheLoginScene) {
    // With no subscriber left, the service shows a dialog of its own and loads the login scene
    // without going through the logout.
    CUIWebService::eventHandler.clear();
    server.order("expire");
    request();
    settle();
    EXPECT_THAT(dialogTexts(), Shows("UI32"));
    confirm();
    EXPECT_EQ(ending(), "login scene");
}

TEST_F(ScreenRequests, UpdateDialogOpensTheStoreAndComesBack) {
    Device::urlOpened += noteText();
    server.order("version 1.1 https://store.example/game");
    request();
    settle();
    EXPECT_THAT(dialogTexts(), Shows("LS133"));
    Device::facts().model = "iPhone9,1";
    confirm();
    EXPECT_THAT(calls, ElementsAre("https://store.example/game"));
    EXPECT_TRUE(runUntil([] { return !dialogTexts().empty(); }));
    EXPECT_THAT(dialogTexts(), Shows("LS137"));
    // The subscription holds a pointer to this fixture and would outlive it.
    Device::urlOpened.clear();
}

TEST_F(ScreenRequests, UnreachableServerIsTriedAgainOnceThePortalAnswers) {
    server.kill();
    request();
    frames(3);
    EXPECT_THAT(dialogTexts(), Shows("LS12")) << "The portal's own prompt.";
    server.restart();
    confirmDialog();
    frames(3);
    // The portal answers now, but the request still waits for a confirmation of its own. The empty
    // list of requests shows that this is a second prompt and that nothing has been sent yet.
    EXPECT_THAT(dialogTexts(), Shows("LS12"));
    EXPECT_THAT(server.requests("login/test"), IsEmpty());
    confirm();
    EXPECT_EQ(ending(), "count 1");
}

TEST_F(ScreenRequests, RubbishInAnswerToASecondSendingIsAskedAgain) {
    // Orders are used up one per sending. The first sending is done but its reply is lost, so
    // rubbish on the second can't be taken as the answer, as it would be on a first sending. The
    // third brings the stored count of 1.
    server.order("cut login/test");
    server.order("rubbish login/test");
    request();
    settle();
    confirm();
    EXPECT_THAT(dialogTexts(), Shows("LS12"));
    confirm();
    EXPECT_EQ(ending(), "count 1");
}

TEST_F(ScreenRequests, RefusalDoesNotUndoWhatAnEarlierSendingHasDone) {
    // The request was carried out at the first sending, so the repeat must bring that result.
    // Passing the refusal on would tell the screen that nothing had happened.
    server.order("cut login/test");
    server.order("refuse login/test");
    request();
    settle();
    confirm();
    EXPECT_EQ(ending(), "count 1");
}

TEST_F(ScreenRequests, OverlayStaysWhileThePortalIsAskedAboutAnUnreachableServer) {
    // Nothing is expected to listen on this port, so the connection fails quickly and the service
    // turns to the portal. Its stalled reply holds the request at that point.
    CUIWebService::m_sBaseURL = "http://127.0.0.1:1/";
    server.order("stall status/publicInfo");
    request();
    runFor(1);
    EXPECT_TRUE(isConnecting());
    server.order("release");
    settle();
    EXPECT_THAT(dialogTexts(), Shows("LS12"));
    EXPECT_FALSE(isConnecting());
}

TEST_F(ScreenRequests, UnreachableServerUnderMaintenanceEndsTheRequest) {
    CUIWebService::m_sBaseURL = "http://127.0.0.1:1/";
    // Without maintenance the automatic request ends by calling its time-out handler. Under
    // maintenance a dialog appears and the handler isn't called again, so the count stays at 1.
    // The portal is asked once for each request.
    request(AutoReconnect, 0, note("time-out"));
    settle();
    EXPECT_THAT(calls, ElementsAre("time-out"));

    server.order("status maintain 1");
    request(AutoReconnect, 0, note("time-out"));
    settle();
    EXPECT_THAT(dialogTexts(), Shows("LS18"));
    EXPECT_EQ(calls.size(), 1);
    EXPECT_EQ(server.requests("status/publicInfo").size(), 2);
}

TEST_F(ScreenRequests, SecondRequestForAnActionInFlightIsDroppedUnlessUnchecked) {
    request();
    request();
    // The second request is dropped because the first is still in flight, but this one skips that
    // check and reaches the server without handlers. That makes two applied requests and one call,
    // and the next request reads "count 3".
    CUIWebService::NoCheckRequestWithConnectUI("login/test", {}, 0, true);
    settle();
    EXPECT_EQ(calls.size(), 1);
    request();
    settle();
    EXPECT_EQ(calls.back(), "count 3");
    EXPECT_THAT(CUIWebService::SendList(), IsEmpty());
}

TEST_F(ScreenRequests, NegativeDelaysOpenNoOverlayUntilTheRequestIsSentAgain) {
    // An overlay opened by hand tells the two delays apart: -1 leaves it as it is, -2 takes it
    // away.
    CUIManager::Instance()->UIConnect("login/test");
    request(NoReconnect, -1);
    settle();
    EXPECT_TRUE(isConnecting());
    request(NoReconnect, -2);
    settle();
    EXPECT_FALSE(isConnecting());

    server.order("stall *");
    request(ReconnectWithUI, -1);
    EXPECT_FALSE(isConnecting());
    settle();
    // The click isn't followed by settling, because the overlay of the second sending would be
    // gone by then.
    confirmDialog();
    EXPECT_TRUE(runUntil(isConnecting, 1));
}

TEST_F(ScreenRequests, AutomaticRequestWaitsForTheNetworkWithGrowingPauses) {
    server.order("offline");
    // The pauses double: 0.5, 1, 2 and 4 seconds. Four seconds have passed when the network
    // returns, so the check at 7 seconds still finds nothing and the one at 8 finds the reply of
    // the fourth try.
    request(AutoReconnect, -1);
    runFor(4);
    request();
    EXPECT_TRUE(isConnecting());
    EXPECT_THAT(dialogTexts(), IsEmpty()) << "The action still counts as in flight.";

    server.order("online");
    runFor(3);
    EXPECT_THAT(calls, IsEmpty()) << "Tried after 0.5, 1.5 and 3.5 s; next after 7.5 s.";
    runFor(1);
    EXPECT_THAT(calls, ElementsAre("count 1"));
    EXPECT_FALSE(isConnecting());
}

TEST_F(ScreenRequests, WaitingRequestIsNotSentIntoTheNextSession) {
    server.order("offline");
    request(AutoReconnect);
    // Starting the list anew marks the next session. Two seconds would be enough for the pending
    // tries at 0.5 and 1.5 seconds, and neither may send the request.
    CUIWebService::InitSendList();
    server.order("online");
    runFor(2);
    EXPECT_THAT(server.requests("login/test"), IsEmpty());
    EXPECT_FALSE(isConnecting());
}

TEST_F(ScreenRequests, RequestThatTimesOutInTheNextSessionIsNotSentAgain) {
    server.order("stall login/test");
    request(AutoReconnect);
    // The request has to leave before the session changes, otherwise the single sending expected
    // below wouldn't exist. The long run then takes it past its time-out.
    frame();
    CUIWebService::InitSendList();
    runFor(32);
    EXPECT_EQ(server.requests("login/test").size(), 1);
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_FALSE(isConnecting());
}

TEST_F(ScreenRequests, EndOfAnEarlierSessionDoesNotEndTheNext) {
    for (const char* order : {R"(answer * {"errorcode":9999})", "expire"}) {
        server.order(order);
        request();
        // The session changes while the reply is on its way, so a notice that the old session has
        // ended must pass without a dialog.
        CUIWebService::InitSendList();
        settle();
        EXPECT_THAT(dialogTexts(), IsEmpty()) << order;
    }
}

TEST_F(ScreenRequests, ReplyOutlivesASceneChange) {
    server.order("stall *");
    request();
    // The scene is replaced while the reply is held back, so the handlers must not depend on
    // objects of the old scene.
    Scenes::load("LoginScene_s2");
    frames(3);
    server.order("release");
    frame();
    EXPECT_THAT(calls, ElementsAre("count 1"));
}

TEST_F(ScreenRequests, CheckConnectPromptsUntilTheDeviceIsOnline) {
    server.order("offline");
    CUIWebService::CheckConnect(note("ran"));
    // The device is still offline, so confirming only brings the prompt up again. The action runs
    // after the second confirmation.
    confirm();
    EXPECT_THAT(calls, IsEmpty());
    server.order("online");
    confirm();
    EXPECT_THAT(calls, ElementsAre("ran"));
}

TEST_F(ScreenRequests, DownloadsReportAFailureOrPromptUntilTheyGetThrough) {
    server.addFile("poster.png", Image::filled(3, 2, Color::red).encodePng());
    const auto onPicture = [this](const Ref<Texture>& picture) { calls.add(concat("width ", picture->width())); };
    // Two failures serve two downloads. The first has an error handler, which gets the status
    // text, and shows no dialog. The second has none, so it prompts and succeeds at its second try
    // with the picture's width of 3.
    server.order("2x fail poster.png 503");
    CUIWebService::RequestTexture(server.url() + "/poster.png", true, {nullptr, onPicture}, noteText());
    EXPECT_TRUE(isConnecting());
    settle();
    EXPECT_THAT(dialogTexts(), IsEmpty());

    CUIWebService::RequestTexture(server.url() + "/poster.png", true, {nullptr, onPicture});
    settle();
    confirm();
    EXPECT_THAT(calls, ElementsAre("503 Service Unavailable", "width 3"));
    EXPECT_FALSE(isConnecting());
    const ValueList sent = server.requests("poster.png");
    EXPECT_NE(sent[0]["params"], sent[1]["params"]) << "Each address differs, so that no cache answers.";
}

TEST_F(ScreenRequests, DownloadThatHadToWaitForTheNetworkStillReportsItsFailure) {
    server.order("offline");
    CUIWebService::RequestTexture(server.url() + "/poster.png", true, {}, noteText());
    server.order("online");
    // The failure is ordered before the confirmation starts the download. Having waited behind a
    // prompt must not turn the report to the handler into another prompt.
    server.order("fail poster.png 503");
    confirm();
    EXPECT_THAT(calls, ElementsAre("503 Service Unavailable"));
    EXPECT_THAT(dialogTexts(), IsEmpty());
}

TEST_F(ScreenRequests, AreaFileIsATableThatLeadsToThePortal) {
    CUIWebService::RequestTextUnicode(CUIWebService::m_sAreaURL + "AreaVersionServer.txt", false, noteText());
    // The first two bytes mark little-endian UTF-16 and the other two are one character. The
    // length is given explicitly, and the mark is kept at the front of the decoded text.
    server.addFile("area/note.txt", std::string("\xFF\xFE\x99\x9F", 4));
    CUIWebService::RequestTextUnicode(CUIWebService::m_sAreaURL + "note.txt", false, noteText());
    settle();

    GUtTableKey1<std::string> areas("areas");
    ASSERT_TRUE(areas.ParseText(calls[0]));
    EXPECT_EQ(areas.GetValue("local", "PortalUrl", ""), CUIWebService::m_sPortalURL);
    EXPECT_EQ(calls[1], "\uFEFF龙");
}

TEST_F(ScreenRequests, AThousandWithMishapsAreEachAppliedAndAnsweredOnce) {
    constexpr int requestCount = 1000, atOnce = 25;
    const List<const char*> mishaps{"refuse *", "stall *", "cut *", "fail *", "pass *", "pass *"};
    Random chance(8);
    List<int> answers(requestCount, 0);
    List<int> counts;
    for (int first = 0; first < requestCount; first += atOnce) {
        // Twelve orders meet each batch of 25 requests, and two of the six choices let a request
        // pass. The batches share one action, so they are sent without the check for requests in
        // flight.
        for (int i = 0; i < atOnce / 2; ++i) server.order(chance.pick(mishaps));
        for (int i = first; i < first + atOnce; ++i) {
            const auto onResult = [&, i](const CWebServiceResult& result) {
                EXPECT_EQ(result.jsonValue()["params"]["i"], i);
                counts.add(result.jsonValue().Get<int>("count"));
                // Success and refusal both add 1, so an entry other than 1 is a request that was
                // lost or answered twice. The echoed index shows that each reply reached its own
                // handler.
                ++answers[i];
            };
            CUIWebService::NoCheckRequestWithConnectUI("login/test", {{"i", i}}, 0, true, {nullptr, onResult},
                                                       {nullptr, [&, i](int) { ++answers[i]; }});
        }
        // Later batches still hold zeros, so the wait ends when the first zero lies beyond this
        // batch, or when none is left. One-second frames bring the time-outs round quickly.
        for (int seconds = 0; answers.indexOf(0) >= 0 && answers.indexOf(0) < first + atOnce; ++seconds) {
            ASSERT_LT(seconds, 600) << "Request " << answers.indexOf(0) << " got no answer.";
            frame(1);
            if (!dialogTexts().empty()) confirmDialog();
        }
    }

    EXPECT_THAT(answers, testing::Each(1));
    // The server's counter must equal the number of successful answers: a request applied twice
    // would push it higher. The repeats counted below show that many requests really were sent
    // again.
    EXPECT_EQ(server.order("shared test"), concat(R"({"count":)", counts.size(), '}'));
    EXPECT_GT(
        std::ranges::count(server.requests(), Value("repeated"), [](const Value& entry) { return entry["outcome"]; }),
        100);
    EXPECT_FALSE(isConnecting());
    EXPECT_THAT(CUIWebService::SendList(), IsEmpty());
}

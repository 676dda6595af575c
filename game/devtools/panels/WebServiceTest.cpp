#include "game/devtools/panels/WebServiceTest.h"

#include "engine/net/Uuid.h"
#include "engine/scene/FrameLoop.h"
#include "game/devtools/console/Reflection.h"
#include "game/foundation/time/DateTime.h"
#include "game/net/CWebService.h"
#include "game/net/protocol/Transports.h"
#include "game/session/Main.h"

DESCRIBE(WebServiceTest, account, password, m_bFastLogin, webAPI, postJSON, Go, ("private"), _Login, postJsonFlag,
         postData, output, resultView)

namespace {

using WebService::CWebService;

constexpr float wideButton = 120;

/// One login serves every panel.
struct PanelLogin {
    enum class State { notBegun, waiting, cancelled, accepted } state = State::notBegun;
    std::string shownName;
    std::int64_t accountID = 0;
} panelLogin;

const FrameHook forgetPanelLogin(FramePhase::shutdown, [] { panelLogin = {}; });

/// Logins answer with passwords and one-time codes, and a guest's user name is the device's identifier.
bool NamesSecret(std::string_view key) {
    const std::string name = toLower(key);
    return name == "code" || containsText(name, "password") || containsText(name, "token") ||
           containsText(name, "username");
}

void HideSecrets(const Value& reply) {
    if (reply.isList()) std::ranges::for_each(reply.list(), HideSecrets);
    if (!reply.isMap()) return;
    for (const std::string& key : reply.map().keys()) {
        if (NamesSecret(key)) reply.map()[key] = "********";
        else HideSecrets(reply[key]);
    }
}

std::string ShownReply(const WebService::CWebServiceResult& result) {
    if (result.IsError()) return result.errorCode();
    const Value reply = result.jsonValue().Root().deepCopy();
    HideSecrets(reply);
    return CJsonValue(toJson(reply)).PrettyPrint();
}

} // namespace

void WebServiceTest::whenStarted() {
    DevGui::wake();
    postJsonFlag = !postJSON.empty();
    if (panelLogin.state != PanelLogin::State::notBegun || (account.empty() && !m_bFastLogin)) return;
    panelLogin.state = PanelLogin::State::waiting;
    _Login();
}

void WebServiceTest::_Login() {
    const std::string name = m_bFastLogin ? Main::GetMachineID() : account;
    panelLogin.shownName = m_bFastLogin ? Reflection::Masked(name) : name;
    CWebService::Request(
        "login/login", {{"type", m_bFastLogin ? "1" : "0"}, {"username", name}, {"password", password}}, newUuid(),
        {this, [this](const WebService::CWebServiceResult& result) { OnLoginReply(result.jsonValue()); }});
}

void WebServiceTest::OnLoginReply(const CJsonValue& reply) {
    constexpr float retrySeconds = 3;
    panelLogin.accountID = reply.Get<std::int64_t>("account_id", -1);
    if (panelLogin.accountID >= 0) panelLogin.state = PanelLogin::State::accepted;
    else if (panelLogin.state == PanelLogin::State::waiting && !isDestroyed()) callAfter("_Login", retrySeconds);
}

void WebServiceTest::Go() {
    ValueMap fields;
    for (const PostField& field : postData) fields[field.key] = field.value;
    CWebService::Request(webAPI, postJsonFlag ? postJSON : toJson(fields), newUuid(),
                         {this, [this](const WebService::CWebServiceResult& result) { output = ShownReply(result); }});
}

void WebServiceTest::drawGui() {
    constexpr Vec2 margin{20, 20};
    DevGui::beginWindow("Web service test",
                        {.area = Rect::between(margin, DevGui::screenSize() - margin), .padding = 10});
    panelLogin.state == PanelLogin::State::waiting ? DrawWaiting() : DrawRequest();
    DevGui::endWindow();
}

void WebServiceTest::DrawWaiting() {
    const std::string dots(truncateToInt(Clocks::real()) % 4, '.');
    DevGui::label(formatText("Trying to login as \"{0}\"{1}", panelLogin.shownName, dots));
    DevGui::label("Please make sure your server and account are ready.");
    if (!DevGui::button("Cancel", wideButton)) return;
    panelLogin.state = PanelLogin::State::cancelled;
    cancelCalls();
}

void WebServiceTest::DrawRequest() {
    DevGui::label("<b>[ WEB SERVICE TEST ]");
    if (panelLogin.state == PanelLogin::State::accepted)
        DevGui::label(formatText("Account: [ {0}, \"{1}\" ]", panelLogin.accountID, panelLogin.shownName));
    DevGui::label("Server Time: " + (CWebService::isTimeSynced() ? CWebService::serverTime().format() : "N/A"));
    DrawTransports();

    DevGui::label(CWebService::m_sBaseURL);
    DevGui::sameLine();
    DevGui::textField("Action", webAPI, {.width = -wideButton - 6, .leavesKeys = true});
    const bool entered = DevGui::lastHasFocus() && DevGui::wasReleased(Key::enter);
    DevGui::sameLine();
    if (DevGui::button("Submit", wideButton) || entered) Go();

    DevGui::toggle("Post In JSON", postJsonFlag);
    if (postJsonFlag) DevGui::textField("Body", postJSON, {.placeholder = "Type JSON here...", .lines = 6});
    else DrawFields();

    DevGui::label("Result:");
    resultView.Begin("Result", {0, -DevGui::rowHeight()});
    DevGui::wrappedLabel(output);
    resultView.End();
    if (DevGui::button("Clear", wideButton)) output.clear();
}

void WebServiceTest::DrawTransports() {
    using namespace WebProtocol;
    const std::pair<const char*, Transport> transports[] = {{"WWW", TransportOf<CHttpImp_WWW>},
                                                            {"HttpWebRequest", TransportOf<CHttpImp_HttpWebRequest>},
                                                            {"Browser", TransportOf<CHttpImp_Browser>}};
    DevGui::label("Transport:");
    for (const auto& [name, transport] : transports) {
        DevGui::sameLine(20);
        if (bool isChosen = CWebService::httpImpType == transport; DevGui::toggle(name, isChosen))
            CWebService::httpImpType = transport;
    }
}

void WebServiceTest::DrawFields() {
    constexpr float keyWidth = 200, removeWidth = 25;
    for (int i = 0; i < postData.size(); ++i) {
        PostField& field = postData[i];
        DevGui::pushId(i);
        DevGui::textField("Key", field.key, {.width = keyWidth, .placeholder = "name"});
        DevGui::sameLine();
        DevGui::textField("Value", field.value,
                          {.width = -removeWidth - 6, .placeholder = "value", .isSecret = field.key == "password"});
        DevGui::sameLine();
        if (DevGui::button("x", removeWidth)) postData.removeAt(i);
        DevGui::popId();
    }
    if (DevGui::button("Add a field", wideButton)) postData.add({});
}

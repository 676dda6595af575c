#include "game/model/player/ModelRequest.h"

#include "engine/widgets/Translations.h"
#include "game/model/player/MainPlayer.h"
#include "game/net/CUIWebService.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"

/// A request from its sending to its end.
class ModelRequest::Pending final : public Object {
public:
    Pending(ModelRequest request, Reader read, Completion done)
        : request(std::move(request)), read(std::move(read)), done(std::move(done)) {}

    void OnReply(const WebService::CWebServiceResult& result) {
        if (!IsForThisAccount()) return;
        Result<> outcome = Failure{"reading the reply raised a fault"};
        guarded(request.m_action, [&] { outcome = CheckAndRead(result.jsonValue()); });
        if (outcome) return done.callIfSet();
        // Whoever handles the failure has more to offer than an alert.
        if (outcome.error() != Refused().reason && !done.HandlesFailure())
            CUIManager::Instance()->ShowAlertMessage(Translations::text("LSBadReply"));
        Fail(outcome.error());
    }

    void OnRefusal(int errorId) {
        if (IsForThisAccount()) Fail(concat("refused with error ", errorId));
    }

private:
    bool IsForThisAccount() const {
        const Ref<MainPlayer> player = MainPlayer::Instance();
        return player && player->Session() == session;
    }

    Result<> CheckAndRead(const CJsonValue& reply) const {
        if (reply.Root().isNone()) return Lacks("JSON");
        if (!request.m_readerChecksErrors)
            if (Result<> usable = Check(reply); !usable) return usable;
        return read ? read(reply) : Result<>();
    }

    Result<> Check(const CJsonValue& reply) const {
        if (!reply.Root().isMap() && !reply.Root().isList()) return Lacks("an object or a list");
        const int code = reply.Get<int>("errorcode") != 0 ? reply.Get<int>("errorcode") : reply.Get<int>("error");
        if (code == 0) return {};
        const std::string msg = reply.Get("msg", "");
        if (msg.empty()) return Failure{concat("the reply has the error ", code)};
        CUIManager::Instance()->ShowMessage("", "", request.m_explain ? request.m_explain(msg) : msg);
        return Refused();
    }

    void Fail(const std::string& reason) const {
        const std::string report = concat(request.m_action, ": ", reason);
        logWarning(report);
        request.m_undo.callIfSet();
        if (done.HandlesFailure()) done.Fail(report);
        if (request.m_logoutWhenRefused) Main::Logout();
    }

    const ModelRequest request;
    const Reader read;
    const Completion done;
    const int session = MainPlayer::Instance()->Session();
};

ModelRequest::ModelRequest(std::string action, const Value& body)
    : m_action(std::move(action)), m_body(body.isNone() ? "" : toJson(body)) {}

ModelRequest ModelRequest::Loader(std::string action, const Value& body) {
    return ModelRequest(std::move(action), body).WithText(LoadingText());
}

std::string ModelRequest::LoadingText() { return Translations::text("LS2006"); }

ModelRequest& ModelRequest::WithText(std::string overlayText) {
    m_overlayText = std::move(overlayText);
    return *this;
}

ModelRequest& ModelRequest::OverlayAfter(float delaySeconds) {
    m_overlayDelaySeconds = delaySeconds;
    return *this;
}

ModelRequest& ModelRequest::ReconnectIf(bool reconnect) {
    m_reconnect = reconnect;
    return *this;
}

ModelRequest& ModelRequest::LogoutWhenRefused() {
    m_logoutWhenRefused = true;
    return *this;
}

ModelRequest& ModelRequest::UndoOnFailure(Action undo) {
    m_undo = std::move(undo);
    return *this;
}

ModelRequest& ModelRequest::ExplainRefusalBy(Explainer explain) {
    m_explain = explain;
    return *this;
}

ModelRequest& ModelRequest::ReaderChecksErrors() {
    m_readerChecksErrors = true;
    return *this;
}

void ModelRequest::Send(Reader read, const Completion& done) const {
    const Ref<Pending> pending = make<Pending>(*this, std::move(read), done);
    CUIWebService::RequestWithConnectUI(m_action, m_body, m_overlayDelaySeconds,
                                        m_reconnect ? ReconnectType::ReconnectWithUI : ReconnectType::NoReconnect,
                                        {pending, &Pending::OnReply}, {pending, &Pending::OnRefusal}, {}, m_overlayText,
                                        {});
}

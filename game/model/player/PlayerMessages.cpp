#include "game/model/player/PlayerMessages.h"

#include "engine/widgets/Translations.h"
#include "game/model/messages/GamePost.h"
#include "game/model/messages/Mail.h"
#include "game/model/player/ModelRequest.h"
#include "game/startup/Main.h"

void PlayerMessages::LoadMailBox(const Completion& done) {
    ModelRequest("mail/inbox").InBackground().Send(this, &PlayerMessages::ReadMails, done);
}

void PlayerMessages::ReadMails(const CJsonValue& reply) {
    MailList = reply.Records<Mail>("inbox");
    sortMail(MailList);
}

List<Ref<Mail>>& PlayerMessages::sortMail(List<Ref<Mail>>& mails) {
    std::ranges::sort(mails, std::greater(), [](const Ref<Mail>& mail) {
        return std::tuple(!mail->isRead, !mail->ItemList.empty(), mail->MailIndex);
    });
    return mails;
}

void PlayerMessages::LoadGamePost(const Completion& done) { LoadGamePost(ModelRequest::LoadingText(), done); }

void PlayerMessages::LoadGamePost(const std::string& overlayText, const Completion& done) {
    ModelRequest("player/loadgamepost",
                 ValueMap{{"Language", Translations::language()}, {"Platform", Main::Platform()}})
        .WithText(overlayText)
        .Send(this, &PlayerMessages::ReadPosts, done);
}

Result<> PlayerMessages::ReadPosts(const CJsonValue& reply) {
    if (!reply.Contains("State")) return ModelRequest::Lacks("a state");
    gamePostList = GamePost::ReadAll(reply);
    return {};
}

int PlayerMessages::GamePostCount() const {
    return std::ranges::count_if(gamePostList, [](const Ref<GamePost>& post) { return post->IsActive(); });
}

void PlayerMessages::CheckNewPvPLog(const Completion& done) {
    ModelRequest("arena/checknewlog", ModelRequest::noBody)
        .InBackground()
        .Send([this](const CJsonValue& reply) { ShowPvPHint = reply.Get<int>("check") != 0; }, done);
}

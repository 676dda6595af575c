#include "engine/display/Image.h"
#include "engine/widgets/text/Translations.h"
#include "game/platform/FacebookManager.h"
#include "game/platform/MovieManager.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

namespace {

constexpr const char* shareConnectKey = "FB/ShareFBPhoto";
const List<FacebookManager::Permission> sharingPermissions{FacebookManager::Permission::Publish_Actions,
                                                           FacebookManager::Permission::User_Photos};

void ShowSharingMessage(std::string_view textKey) {
    TheWindows().ShowMessage(Translations::text("UI9"), "", Translations::text(textKey));
}

} // namespace

void Main::PlayMovieWithSubtitle(std::string fileName, Action onFinished, Action onTap, int depth, bool loop,
                                 float seconds, float volume, std::string subtitleName) {
    MovieManager::Instance()->Play({.file = std::move(fileName),
                                    .depth = depth,
                                    .loop = loop,
                                    .volume = volume,
                                    .onFinished = std::move(onFinished),
                                    .onTap = std::move(onTap),
                                    .removeAfterSeconds = seconds,
                                    .subtitleName = std::move(subtitleName)});
}

void Main::FBLoginForGameLogin(Callback<void(const std::string&)> onFinished) {
    FacebookManager::Login({}, std::move(onFinished));
}

void Main::FBLoginForShare(Callback<void(bool)> onFinished) {
    const auto onAnswer = [onFinished](const std::string& error) {
        if (!error.empty()) ShowSharingMessage("UI40");
        onFinished.callIfSet(error.empty());
    };
    FacebookManager::Login(sharingPermissions, {nullptr, onAnswer});
}

void Main::ShareFBPhoto(const Image& picture, Callback<void(bool)> onFinished) {
    const auto onAnswer = [onFinished](const std::string& error) {
        TheWindows().CloseConnect(shareConnectKey);
        ShowSharingMessage(error.empty() ? "UI37" : "UI38");
        onFinished.callIfSet(error.empty());
    };
    const auto post = [picture, onAnswer](const std::string& error) {
        error.empty() ? FacebookManager::PostPhoto(picture, {nullptr, onAnswer}) : onAnswer(error);
    };
    TheWindows().UIConnect(shareConnectKey);
    if (FacebookManager::MayPublish()) return post("");
    // A login to play hasn't asked for it.
    FacebookManager::Login(sharingPermissions, {nullptr, post});
}

std::string Main::GetShareButtonID() { return FacebookManager::IsLoggedIn() ? "UI20857" : "UI39"; }

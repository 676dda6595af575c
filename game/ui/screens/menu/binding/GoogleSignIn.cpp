#include "game/ui/screens/menu/binding/GoogleSignIn.h"

#include "engine/assets/Preferences.h"
#include "engine/device/SecretStore.h"
#include "engine/widgets/text/Translations.h"
#include "game/platform/PlayGamesManager.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

namespace {

constexpr const char* googleConnectKey = "Google_Token";
constexpr std::string_view lastGoogleCodeKey = "Googletoken";

} // namespace

void GoogleSignIn::Start(Callback<void(const Credentials&)> onReady, Action onFailed) {
    if (Preferences::integer(Main::SignInAnewKey) >= 1) PlayGamesManager::SignOut();
    Preferences::setInteger(Main::SignInAnewKey, 0);

    const auto signIn = make<GoogleSignIn>(std::move(onReady), std::move(onFailed));
    if (PlayGamesManager::IsSignedIn()) signIn->OnSignedIn(true);
    else PlayGamesManager::SignIn({signIn, &GoogleSignIn::OnSignedIn});
}

void GoogleSignIn::OnSignedIn(bool success) {
    if (!success) return Fail();
    TheWindows().UIConnect(googleConnectKey, 0, Translations::text("LS2003"));
    const std::string code = PlayGamesManager::ServerAuthCode();
    if (code != SecretStore::read(lastGoogleCodeKey)) OnCode(code);
    else PlayGamesManager::RequestServerAuthCode({this, &GoogleSignIn::OnCode});
}

void GoogleSignIn::OnCode(const std::string& code) {
    TheWindows().CloseConnect(googleConnectKey);
    if (code.empty()) return Fail();
    // Without a secret store it is remembered for this run, and the next run signs in anew anyway.
    (void)SecretStore::write(lastGoogleCodeKey, code);
    m_onReady({LoginKind::Google_Server, PlayGamesManager::UserId() + "@googlelogin", code});
}

void GoogleSignIn::Fail() const {
    Preferences::setInteger(Main::SignInAnewKey, 1);
    Tell(Translations::text("LS138"), m_onFailed);
}

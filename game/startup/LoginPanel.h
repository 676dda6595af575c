#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/session/SavedLogin.h"

class AssetUpdate;
class UILoading;

/// The login screen. It finds the area, asks its portal and brings the assets up to date; then it logs in, by itself
/// when a login is saved, and leads into the game. Whatever goes wrong ends on a page from which the player can go on.
///
/// The road is made of routines, so it ends with the scene, and replies that come later find nobody waiting.
class LoginPanel : public Component {
public:
    /// The login to the game server has finished.
    static inline bool isLoginFinished = false;

    // The buttons

    /// With the saved login, or else as a guest. An account whose password wasn't kept is asked for it.
    void Play();
    void LogInAsGuest();
    void LogInWithGoogle();
    void LogInWithFacebook();
    void OpenAccountForm();
    void OpenServers();
    void OpenLanguages();
    /// Begins again with the portal.
    void Retry();

    /// One of these three pages shows at a time.
    Ref<SceneObject> Progress, Choices, Halt;
    Ref<AssetUpdate> Update;
    Ref<Label> Status;
    Ref<Label> PlayText, ServerName, LanguageName;
    Ref<Sprite> ServerLight;
    Ref<SceneObject> GuestButton;
    Ref<GridLayout> OtherLogins;
    Ref<Label> HaltTitle, HaltText, RetryText;
    Ref<SceneObject> OtherAreaButton;
    Ref<Label> Version;
    Ref<UILoading> Doors;
    std::string music;
    /// For trying out a battle: it is loaded without any login.
    bool m_NoServerFighting = false;

private:
    static const Type description;

    void whenStarted() override;

    /// Takes the place of the part of the road that is under way.
    void Walk(Routine part);
    Routine Prepare();
    /// Asks the portal for the servers. During maintenance it also leads to the page that says so.
    Routine ReadStatus();
    Routine ReadAreas();
    Routine ChooseLanguage();
    Routine ShowPosts();
    void LogInByItselfOrAsk();
    void LogInLike(const Credentials& earlier);
    Routine SignInToGoogle();
    Routine SignInToFacebook();
    void LogInFromForm(const Credentials& typed);
    Routine LogIn(Credentials login, Action onAccepted = {});
    Routine EnterGame();

    void ChangeArea(const std::string& key);
    void ChangeServer(const std::string& id);

    void ShowPage(const Ref<SceneObject>& page) const;
    void ShowProgress(std::string statusKey) const;
    void ShowChoices();
    void ShowHalt(std::string titleKey, std::string textKey, std::string buttonKey = "LSTryAgain") const;

    Routine m_walk;
    /// Ends once the player has been offered the choices, or has made one.
    bool m_logsInByItself = true;
};

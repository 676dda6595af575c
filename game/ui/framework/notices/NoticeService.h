#pragma once
#include "game/ui/framework/hints/HintRegistry.h"

namespace engine {
class Texture;
}

/// The part of the window manager that tells the player things: alerts, power changes, level-ups and news.
class NoticeService : public HintRegistry {
public:
    /// A line that fades by itself, over all else. With `onlyLabel` it has no backing, rises, and lets touches through.
    void ShowAlertMessage(const std::string& text, Color color = Color::white, bool onlyLabel = false);
    /// The same for the text of a key.
    void ShowAlertKey(std::string_view key);
    /// Why a feature of the table "system_open_level" is still closed.
    static std::string GetSystemLockMessage(std::string_view feature);
    void ShowSystemLock(std::string_view feature) { ShowAlertMessage(GetSystemLockMessage(feature)); }

    /// Takes the place of a banner that is still showing.
    void ShowForce(int oldPower, int newPower);
    /// Works the hero's power out anew, and shows it when it has changed.
    void ShowHeroForce(int oldPower, int heroID);

    // These pop-ups wait for one of their kind that is open. `onFinished` runs after the last, or at once without any.

    /// The features that the new levels open follow it.
    void ShowLevelUp(int oldLevel, int newLevel, const Action& onFinished = {});
    void ShowLevelUp(int oldLevel, int newLevel, unsigned oldStamina, unsigned newStamina, const Action& onFinished);
    void ShowSystemOpen(int index, const List<std::string>& features, const Action& onFinished);
    void ShowStageSystemOpen(int stageID, const Action& onFinished);
    void ShowLevelSystemOpen(int oldLevel, int newLevel, const Action& onFinished);
    void ShowAllSystemOpen();
    /// A reward, a level-up or a new feature is on show, closes, or waits. The next may follow it.
    bool IsTellingNews() const;

    /// Fetches the bulletin, and opens it unless it is empty.
    void ShowBulletin();
    /// Starts the marquee unless it exists.
    void ShowAllMarquee();
    void ActiveMarquee(bool active);
    /// The object of the marquee, or nothing.
    Ref<SceneObject> getMarquee() const { return m_uiMarquee; }
    /// Its button opens `url`, if there is one, and leads back to the login.
    void ShowMaintain(const std::string& content, const std::string& time, const std::string& url);
    /// Fetches the picture of the newcomers' gifts, if the account has one.
    static void getnewguidepic(const Callback<void(Ref<Texture>)>& onLoaded);

    /// Lets the lobby show the buttons of features that have opened.
    Action setLobbyLock;

protected:
    /// Runs `show` as soon as no window of that template is open or closing, in the order of asking. What still
    /// waits goes with its scene, as open windows do, and with its login.
    void WhenFree(std::string_view path, Action show);
    /// The step of each frame.
    void ShowWaitingNotices();

private:
    static const Type description;

    struct WaitingNotice {
        std::string path;
        int session;
        Ref<SceneObject> camera;
        Action show;
    };

    bool IsFree(std::string_view path) const;
    /// Nothing without an interface.
    Ref<SceneObject> FloatOverAll(std::string_view templatePath);

    Ref<SceneObject> m_uiMarquee;
    Ref<SceneObject> goForce;
    List<WaitingNotice> m_waitingNotices;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class GamePost;

namespace engine {
class Texture;
}

/// The server's posters, one at a time. A tap on one leads to a feature or a web page.
class UIGamePost : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIGamePost";

    /// At login there are no arrows: closing a poster brings the next, up to the third.
    enum class Mode { Browse, Login };

    /// Whether the lobby is to begin with them, the tutorial aside.
    static bool IsDueAtLogin();

    void Initialize() override;
    bool OnUndo() override;
    /// `onClosed` runs when the last poster is closed, and at once when there is none.
    void SettingUI(const Action& onClosed, Mode mode);
    /// Opens the formation arena with its log.
    static void onPVP9(const ValueList& log);

    Ref<Button> WebView_Btn, Show_Btn, lBtn, rBtn;
    Ref<SceneObject> confirm; ///< the check mark of `Show_Btn`
    Ref<Picture> Post_Icon;
    Ref<Label> Title;

private:
    static const Type description;

    void OnDestroy() override;

    void Browse(int steps);
    int getIndex() const;
    void setPost();
    void ShowPicture(const Ref<Texture>& picture);
    void FollowLink() const;
    void ToggleShowAtLogin();
    void fakeClose();

    List<Ref<GamePost>> gamePostList; ///< those that were active when it opened
    Ref<GamePost> post;
    int postindex = 0; ///< may run past either end
    bool first = false;
    bool m_isTurning = false;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class NewGuideButton;

/// Celebrates a hero whom the player has just obtained, or tells what a second copy has become. Only its confirm
/// button closes it. Ask the window manager for it (`ShowGetHero` and its neighbours), which lets presentations wait in
/// line.
class UIGachaHero : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIGachaHero";
    /// The `type` of a hero who came as soul items.
    static constexpr int asSouls = 1;

    void Initialize() override;
    bool OnUndo() override { return true; }

    /// `amount` counts the soul items, or with `togem` the gems. `a1` and then `a2` run when the window has been
    /// confirmed and is gone.
    void SettingUI(int heroid, int amount, int type, const Action& a1, const Action& a2, bool closeTopFrame,
                   bool togem);
    /// Only the picture, with a close button.
    void SettingUIHeroUI(int heroid);
    void HideHeroUI();

    Ref<Button> _confirm_Btn, _share_Btn, _heroUI_Close_Btn;
    Ref<Label> Title, _hero_Name;
    List<Ref<Sprite>> _star_Icons;
    Ref<SceneObject> _hero; ///< the picture goes below it
    List<Ref<SceneObject>> _heroUIHide;
    Ref<ClipPlayer> _use_animation; ///< has an entrance for each number of stars

private:
    static const Type description;

    /// False when the hero has none.
    bool ShowPicture(int heroid);
    void ShowStars(int stars);
    void ShowName(int heroid, int amount, int type, bool togem);
    void PlayEntrance(int stars);
    Routine timestop(int heroid);
    Routine sharestop();

    void OnConfirm();
    void OnShare();
    void ShowButtons(bool show);
    void WriteShareLabel();

    Ref<NewGuideButton> confirmNewGuideButton;
    Action _confirm_Click, _open_card;
    bool _closeTopFrame = false;
};

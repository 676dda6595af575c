#pragma once
#include "game/ui/screens/heroes/skins/UIHeroSkin.h"

class HeroTurntable;
class ItemSlot;
class UIHeroIcon;

/// The wardrobe. To the tabs of `UIHeroSkin` it adds the hero's model, on which any skin or wing can be tried, a row of
/// cells to choose from, and the button that buys, claims or wears the choice.
class UIHeroSkin2 : public UIHeroSkin {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHeroSkin2";

    void SettingUI(const Ref<Hero>& hero, const Action& onChanged, bool openWing) override;
    void Initialize() override;
    void RefreshUI() override;
    /// Celebrates a purchase.
    void PlayAction();

    Ref<HeroTurntable> m_Turntable;
    /// The cells of the row: those of one tab are shown.
    List<Ref<UIHeroIcon>> m_HIList;
    List<Ref<ItemSlot>> m_WingCells;
    Ref<SceneObject> Cells, m_selectLight, _buy_Action;
    /// One of these two pages is shown.
    Ref<SceneObject> m_Card, m_Detail;
    Ref<Button> Btn_showdetail, Btn_RightDown;
    Ref<Label> Lb_showdetail, Lb_RightDown, Skin_Name;

private:
    static const Type description;

    void ToggleDetail();
    void Choose(int id);
    void DressModel();
    void MakeDownButton();
    void FillSkinCell(UIHeroIcon& cell, int skinID);
    void FillWingCell(ItemSlot& cell, int wingID);
    void SetRightDownButton();
    void OnAction();
    Routine BuySkin();
    void EndCelebration();
};

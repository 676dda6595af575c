#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/heroes/skins/LookOffer.h"

class Hero;
class UIHeroSkinSlot;

/// A hero's skins and wings on two tabs: the card of the chosen one, how it is earned, and what they all add. When the
/// player leaves, the hero puts on the chosen skin and wing, as far as they are owned.
///
/// On its own it has no way to choose or buy. The game opens `UIHeroSkin2`, which adds those.
class UIHeroSkin : public CUIWindow {
public:
    using Tab = LookOffer::Kind;
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHeroSkin";

    /// `onChanged` runs when the hero wears something else.
    virtual void SettingUI(const Ref<Hero>& hero, const Action& onChanged, bool openWing);
    void ChangeButtonType(Tab tab);
    void RefreshUI() override;
    /// Closes when the server has taken the choice.
    bool OnUndo() override;

    Ref<Button> _selectSkin_Btn, _selectWing_Btn;
    Ref<UIHeroSkinSlot> _card;
    Ref<Label> Title_Name, _wing_Adj;
    Ref<SceneObject> _skinConditon, _wingConditon, _hero_String;
    Ref<TableLayout> _condition_String, _allgrid;
    Ref<ScrollView> _texttopview;

protected:
    /// Of the open tab: its skins or wings, one of them as an offer, and the chosen one.
    List<int> Entries() const;
    LookOffer OfferOf(int id) const;
    int& Chosen() { return ui_type == Tab::skin ? m_skinID : m_wingID; }
    int WornWing() const;

    Ref<Hero> myhero;
    Tab ui_type = Tab::skin;
    int m_skinID = 0, m_wingID = 0;
    /// The tabs wait meanwhile.
    bool playeaction = false;

private:
    static const Type description;

    void OnTab(Tab tab);
    void GetCondition(int skinID);
    void ShowBonuses();
    void SetAllAttr();

    Action _changeSkin;
};

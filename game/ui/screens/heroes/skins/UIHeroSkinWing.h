#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/ui/screens/heroes/skins/LookOffer.h"

/// A small card of a wing that needs no window around it: a tap puts an owned wing on or takes it off, and two taps buy
/// one and put it on. The wardrobe uses `UIHeroSkinSlot` instead.
class UIHeroSkinWing : public Component {
public:
    enum class State {
        worn = 1,
        owned,
        forSale,
        // These take no tap
        plain,
        shownAsWorn,
        shownAsChosen,
    };
    /// What the card tells the screen that holds it.
    struct Host {
        Action onChanged;    ///< the hero's wings have changed
        Action cancelSelect; ///< has the other cards drop their choice
        Callback<void(int wingID)> onChosen;
    };
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHeroSkinWing";

    void SettingUI(const LookOffer& wing, State state, bool chosen, const Host& host);
    void SetState(State state);
    void CancelSelect();
    /// 0 takes the wing off.
    void Set_Wing(int wingID);

    Ref<Button> _main_Btn;
    Ref<Picture> wing_Icon;
    Ref<Label> _wing_name, _wing_cost, _not_Buy_Cost, _limit_Text;
    Ref<SceneObject> _not_Buy_UI, _Had_Buy_UI, _Choice_UI, _Limit_UI, _now_Use_UI;
    /// What a card for sale shows while it is chosen, and otherwise.
    Ref<SceneObject> _not_Buy1, _not_Buy2;
    /// Two captions that fade in and out by turns.
    Ref<AlphaTween> ta1, ta2;

private:
    static const Type description;

    void whenCreated() override;

    void OnTap();
    /// Tells the host, which drops every card's choice, and then takes this one's.
    void Choose(int wingID);
    void OnWorn(int wingID);

    State m_state = State::plain;
    bool _active = false;
    LookOffer m_wing;
    Action _callback, _cancelselect;
    Callback<void(int)> _setactive;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class NationalWarsPlace;
class PlayerPlate;
class UIHeroIcon;

/// A held place: its holder, its defenders and when they leave. Another player's can be challenged from here.
class UINationalWarsPlaceDetail : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWarsPlaceDetail";

    /// A challenge that fails closes the window, and is handed to `onRefused`.
    void Init(const Ref<NationalWarsPlace>& place, const Completion::FailureHandler& onRefused);

    Ref<PlayerPlate> Holder;
    Ref<Label> placeNameLabel, playerGuildLabel, playerTeamPowerLabel, teamLeaveTimeLabel, flightBtnText;
    Ref<Button> fightBtn;
    List<Ref<UIHeroIcon>> _HeroIcon;

private:
    static const Type description;

    void Challenge(const Ref<NationalWarsPlace>& place, const Completion::FailureHandler& onRefused);
};

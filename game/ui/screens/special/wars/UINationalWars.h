#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class HeadIcon;

class WarProvince;

/// The map of the national wars: a flag for each place in the colour of its holder, the kings, the player's share and
/// stamina, and the ways to the mode's other windows. The router loads the places before it opens.
class UINationalWars : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWars";

    void Initialize() override;
    /// Draws it from the model.
    void Init();
    void RefreshUI() override { Init(); }

    /// By place id. A flag has a child for each kind of holder.
    List<Ref<SceneObject>> flagSpriteArray;
    /// By area. A king has a `PlayerPlate` and the label "guild".
    List<Ref<WarProvince>> Provinces;
    List<Ref<SceneObject>> Kings;
    Ref<Button> changeBtn, overViewBtn, namesBtn, logBtn, rankBtn, f1Btn;
    Ref<Label> takePlaceCountLabel, guildTakePlaceCountLabel, Stamina;
    Ref<HeadIcon> heroIconTexture;
    Ref<Button> AddStaminaBtn, ShowStaminaInfoBtn;

private:
    static const Type description;

    void updateTime() override;
    void SetButton();
    void SetPlaceFlag();
    void SetUnderData();
    void SetPlaceKing();
    void SetStamina();
    void refreshStamina();

    void OnShowStaminaInfo();
    void OnCloseStaminaInfo();
    void OnOverViewButton();

    Ref<CUIWindow> StaminaInfoWindow;
    int m_endedWatches = 0; ///< the player's teams that have left since the places were loaded
};

/// The rules.
class UINationalWarsF1 : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWarsF1";

private:
    static const Type description;
};

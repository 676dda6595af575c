#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/heroes/guide/GrowthRating.h"

class UIBlock_Goddness;

/// The power-up guide's board: a row for each respect in which the player can grow, with its rating and a button that
/// leads on. Most lead to the formation screen, which then shows the heroes who lag behind.
class UIGoddness : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Goddness/UIGoddness";

    /// The measure's name and rating, in the rating's colour.
    static std::string TitleOf(eGoddnessType type, const GrowthRating& rating);
    static eGoddnessStage getpercent(eGoddnessType type) { return GrowthRating().Rate(type); }

    void reFreshBroad();

    void Initialize() override;
    /// Leaves a choice for the board, and the board for good.
    bool OnUndo() override;

    Ref<Label> TotoalPower;
    List<Ref<UIBlock_Goddness>> m_listGoddness;
    /// One of the three is shown: the board, or the ways to better bonds or equipment.
    Ref<SceneObject> Normal, FetterChoose, EquipChoose;
    Ref<Button> FetterClose, FetterLvUp, FetterNewHero, EquipClose, EquipLevel, EquipShop, EquipSummon, EquipEquip;

private:
    static const Type description;

    void SetupGoddness(UIBlock_Goddness& row, eGoddnessType type, const GrowthRating& rating);
    void GoTo(eGoddnessType type);
    void ShowView(const Ref<SceneObject>& view);
    void OpenTeam(TeamPurpose purpose, eGoddnessType measure);
    static void OpenCampaign();
};

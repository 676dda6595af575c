#pragma once
#include "game/ui/framework/CUIWindow.h"

class CJsonValue;
class FormationGiftSlot;
class OpponentSearch;
class UIFormationPVPHero;

/// Formation PvP: the player's group and score, the three formations, the boxes, and the way into a fight.
class UIFormationPVP : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationPVP";

    void Initialize() override;
    /// The entries as the server sends them.
    void SettingUI(const ValueList& log);
    /// Cancels a search or closes the rules before it closes the window.
    bool OnUndo() override;

    Ref<Button> fight_Btn, log_Btn, rule_Btn, rule_Close_Btn, rank_Btn, gift_Btn;
    Ref<SceneObject> rule_UI;
    Ref<OpponentSearch> search_UI;
    Ref<Sprite> Rank_Icon;
    Ref<Label> Rank_Name, now_Rank;
    List<Ref<UIFormationPVPHero>> heroinforlist;
    List<Ref<FormationGiftSlot>> giftinforlist;

private:
    static const Type description;

    void BindMenu();
    void setHeroInfor();
    void ChoiceHero(int number);
    void StartSearch();
    void OpenDraft(const CJsonValue& opponent);
};

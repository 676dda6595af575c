#pragma once
#include "game/ui/framework/CUIWindow.h"

class UIBlock_Goddness;

/// The first page of the power-up guide: on the left what a player may want, on the right the ways to get it, from the
/// table "Goddess_MoneyGuide". One category sums the player's growth up instead, and leads to the board.
class UIGoddnessPre : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Goddness/UIGoddnessPre";

    void Initialize() override;
    void SelectLeftBtn(int index);

    List<Ref<Button>> SubBtnList;
    List<Ref<UIBlock_Goddness>> m_blockList;
    Ref<ScrollView> _PanelRight;
    Ref<Label> lb_Goddness;
    Ref<Button> btn_GoddnessGo;

private:
    static const Type description;

    void setupRightbroad(int groupID);
    static void setupRightbtn(int adviceID, UIBlock_Goddness& row);
    void ShowSummary();
};

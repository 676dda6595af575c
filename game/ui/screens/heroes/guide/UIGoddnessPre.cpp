#include "game/ui/screens/heroes/guide/UIGoddnessPre.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/guide/UIBlock_Goddness.h"
#include "game/ui/screens/heroes/guide/UIGoddness.h"

DESCRIBE(UIGoddnessPre, SubBtnList, m_blockList, _PanelRight, lb_Goddness, btn_GoddnessGo)

namespace {

int AdviceCategory(int buttonIndex) { return 100100 + 100 * buttonIndex; }

} // namespace

void UIGoddnessPre::Initialize() {
    auto& advice = TheTables().mGoddnessWantMoneyTable;
    for (int i = 0; i < SubBtnList.size(); ++i) {
        SceneObject& button = SubBtnList[i]->object();
        button.setActive(advice.HasKey(AdviceCategory(i)));
        if (!button.isSwitchedOn()) logWarning("tableID ", AdviceCategory(i), " not found in WantMoneyTable");
        else button.find("Label")->get<Label>()->setKey(advice.GetValue(AdviceCategory(i), "UIContent", ""));
        SubBtnList[i]->onClick += {this, [this, i] { SelectLeftBtn(i); }};
    }
    btn_GoddnessGo->onClick += [] { TheWindows().ShowWindow<UIGoddness>(ShowWindowParam::ePage); };
    onShow += {this, &UIGoddnessPre::ShowSummary};
    ShowSummary();
    SelectLeftBtn(0);
}

void UIGoddnessPre::SelectLeftBtn(int index) {
    for (int i = 0; i < SubBtnList.size(); ++i) SubBtnList[i]->setNormalSprite(i == index ? "row_selected" : "row_dim");
    setupRightbroad(AdviceCategory(index));
}

void UIGoddnessPre::setupRightbroad(int groupID) {
    auto& advice = TheTables().mGoddnessWantMoneyTable;
    List<int> ids = advice.GetIDList();
    ids.removeIf([&](int id) { return advice.GetValue(id, "GroupID", 0) != groupID; });
    const bool isSummary = ids.findIf(
        [&](int id) { return advice.GetValue(id, "GuideID", UIWindowType::None) == UIWindowType::Goddness; });
    _PanelRight->object().setActive(!isSummary);
    lb_Goddness->object().setActive(isSummary);
    btn_GoddnessGo->object().setActive(isSummary);
    if (isSummary) return;

    for (int n = 0; n < m_blockList.size(); ++n) {
        m_blockList[n]->object().setActive(ids.hasIndex(n));
        if (ids.hasIndex(n)) setupRightbtn(ids[n], *m_blockList[n]);
    }
    _PanelRight->scrollToStart();
}

void UIGoddnessPre::setupRightbtn(int adviceID, UIBlock_Goddness& row) {
    const TableRow advice = TheTables().mGoddnessWantMoneyTable.Row(adviceID);
    row.m_lbTip->setKey(advice.Get("UIContent", ""));
    row.m_lbBtn->setKey("UI431001");
    row.m_btn_Go->onClick.set(
        {nullptr, [guide = advice.Get("GuideID", QuestData::Guide()), value = advice.Get("GuideValue", 0)] {
             QuestRecord::gotoGuide(guide, value);
         }});
}

void UIGoddnessPre::ShowSummary() {
    const GrowthRating rating;
    std::string text = FillText(
        "CaptionAndValue", {{"%caption", Translations::text("UI430015")}, {"%value", HeroViews::PowerOfAllText()}});
    for (int i = 0; i < GrowthRating::measureCount; ++i) text += '\n' + UIGoddness::TitleOf(eGoddnessType(i), rating);
    lb_Goddness->setText(text);
}

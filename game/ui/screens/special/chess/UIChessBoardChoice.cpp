#include "game/ui/screens/special/chess/UIChessBoardChoice.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/special/chess/ChessObject.h"
#include "game/worth/Attributes.h"

DESCRIBE(ChessBoardChoiceSlot, heroicon, power_Text, name_Text, posIcon, now_Use, ("private"), _heroID)
DESCRIBE(UIChessBoardChoice, confirm_Btn, cancel_Btn, _main_text, _oriPer_text, _aftPer_text, arrow_go, _grid,
         ("private"), setCallBack, choiceheroID, power)

void ChessBoardChoiceSlot::SettingUI(const ChessBoardManager::Candidate& candidate, bool standsHere,
                                     const Action& onPick) {
    _heroID = candidate.HeroID;
    heroicon->Init(ThePlayer().GetHeroByID(_heroID), onPick,
                   standsHere ? UIHeroIcon::Type::eSelect : UIHeroIcon::Type::eNormal);
    power_Text->setText(HundredthsText(candidate.Power));

    const bool isPlaced = candidate.Pos != ChessBoardManager::nowhere;
    const TableRow square = TheTables().mChessBoardTable.Row(candidate.Pos);
    name_Text->setText(isPlaced ? Translations::text(square.Get("Text", "")) : "");
    posIcon->object().setActive(isPlaced);
    if (isPlaced) posIcon->setSprite(square.Get("Icon", ""));
}

void UIChessBoardChoice::Initialize() {
    cancel_Btn->onClick += {this, &CUIWindow::OnClose};
    confirm_Btn->onClick += {this, &UIChessBoardChoice::OnConfirmClick};
}

void UIChessBoardChoice::SettingUI(int posID, const Candidates& candidates, const std::string& attrText,
                                   const ConfirmAction& confirm) {
    setCallBack = confirm;
    _main_text->setText(FillText("UI262054", {{"%type", attrText}}));
    const auto* holder = candidates.findIf([posID](const auto& each) { return each.Pos == posID; });
    power = holder ? holder->Power : 0;
    choiceheroID = power != 0 ? holder->HeroID : 0;
    _oriPer_text->setText(power != 0 ? '+' + HundredthsText(power) : "");

    const auto fill = [this, posID, candidates](SceneObject& cell, int entry) {
        const ChessBoardManager::Candidate candidate = candidates[entry];
        ChessBoardChoiceSlot& slot = *cell.get<ChessBoardChoiceSlot>();
        slot.SettingUI(candidate, candidate.Pos == posID,
                       {this, [this, candidate] { ChoiceHero(candidate.Power, candidate.HeroID); }});
        slot.MarkPick(choiceheroID);
    };
    ShowGrid(*_grid, candidates.size(), {this, fill});
}

void UIChessBoardChoice::ChoiceHero(int bonus, int heroID) {
    choiceheroID = heroID;
    for (const Ref<ChessBoardChoiceSlot>& slot : _grid->object().allBelow<ChessBoardChoiceSlot>())
        slot->MarkPick(heroID);
    const char* color = bonus > power ? "green" : bonus < power ? "red" : "white";
    _oriPer_text->setText('+' + HundredthsText(power));
    _aftPer_text->setText(concat(CommonData::GetColorString(color), '+', HundredthsText(bonus)));
    arrow_go->setActive(true);
}

void UIChessBoardChoice::OnConfirmClick() { setCallBack.callIfSet(choiceheroID, Action{this, &CUIWindow::OnClose}); }

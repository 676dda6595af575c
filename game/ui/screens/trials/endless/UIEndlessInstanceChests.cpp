// The choice of a chest: for the reward floor on which the player stands, or for all those that a jump passes.
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/special/EndlessDungeon.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/trials/endless/UIEndlessInstance.h"

using TrialRules::Chest;

namespace {

int JumpPrice() { return TheTables().GetSettingInt("EndlessGotoRecordCost"); }

} // namespace

void UIEndlessInstance::OnFastClick() {
    _gotocheck = false;
    if (!EndlessDungeon::CanJump()) return Alert("Fast Error");
    const auto accept = [this] {
        _gotocheck = !CUIManager::CheckPrice(CurrencyType::Gem, JumpPrice());
        if (!_gotocheck) OpenRewardUI(RewardMode::jump);
    };
    const int target = std::min(The<PlayerTrials>().bestendlesslevel + 1, EndlessDungeon::FloorCount());
    Ask(FillText("UI250012", {{"%gem", JumpPrice()}, {"%number", target}}), {this, accept});
}

List<int> UIEndlessInstance::FloorsOfChests() const {
    return m_rewardMode == RewardMode::jump ? EndlessDungeon::JumpedRewardFloors()
                                            : List{The<PlayerTrials>().endlessLevel + 1};
}

void UIEndlessInstance::OpenRewardUI(RewardMode mode) {
    m_rewardMode = mode;
    reward_UI->setActive(true);
    const List<int> floors = FloorsOfChests();
    _sliver_Text->setText(concat(EndlessDungeon::PriceOf(Chest::silver) * floors.size()));
    _gold_Text->setText(concat(EndlessDungeon::PriceOf(Chest::gold) * floors.size()));
    _reward_rule_Text->setKey(mode == RewardMode::jump ? "UI250014" : "UI250015");
    _reward_score->setText(concat(TrialRules::ScoreOf(TheTables(), floors)));
}

void UIEndlessInstance::GetReward(Chest choice) {
    const bool jumps = m_rewardMode == RewardMode::jump;
    const int price = EndlessDungeon::PriceOf(choice) * FloorsOfChests().size();
    if (!CUIManager::CheckPrice(CurrencyType::Gem, price + (jumps ? JumpPrice() : 0))) return;
    Ask(price > 0 ? FillText("UI250010", {{"%gem", price}}) : Translations::text("UI250019"),
        {this, [this, choice, jumps] { jumps ? JumpToRecord(choice) : TakeChest(choice); }});
}

void UIEndlessInstance::TakeChest(Chest choice) {
    EndlessDungeon::TakeChest(choice, WhileConnecting({this, [this] { settingUI(false); }}));
}

void UIEndlessInstance::JumpToRecord(Chest choice) {
    const auto leave = [this](const std::string&) {
        Tell(Translations::text("UI250020"), {this, &CUIWindow::OnClose});
    };
    const auto animate = [this] { Move(GotoRecord()); };
    EndlessDungeon::JumpToRecord(choice, WhileConnecting(Completion(Action{this, animate}, {this, leave})));
}

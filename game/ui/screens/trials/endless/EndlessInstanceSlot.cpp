#include "game/ui/screens/trials/endless/EndlessInstanceSlot.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"

DESCRIBE(EndlessInstanceSlot, main_Btn, level_Text, HeroIcon, rewardItem, bossItem, clearText, heroGo, enterFight,
         getReward, _now_Sfx, _data_UI, _set_UI, _check_UI, Hint, ("private"), m_floor, actionlock, onFight, openReward)

void EndlessInstanceSlot::whenCreated() { main_Btn->onClick += {this, &EndlessInstanceSlot::onMainButton}; }

void EndlessInstanceSlot::SettingUI(const EndlessFloor& floor, Callback<void(int)> fight, Action reward) {
    m_floor = floor;
    onFight = std::move(fight);
    openReward = std::move(reward);
    object().name = floor.LevelID == EndlessFloor::endOfList ? "End" : concat("Floor", floor.Number);
    level_Text->setText(FillText("UI250001", {{"%number", floor.Number}}));
    Draw();
}

void EndlessInstanceSlot::setAction(bool state) {
    actionlock = !state;
    Draw();
}

void EndlessInstanceSlot::Draw() {
    const bool isEnd = m_floor.LevelID == EndlessFloor::endOfList,
               hasChests = m_floor.LevelID == EndlessFloor::rewardFloor;
    const bool standsHere = m_floor.Clear == EndlessFloor::State::current && !actionlock;
    _set_UI->setActive(isEnd);
    _data_UI->setActive(!isEnd);
    rewardItem->setActive(hasChests);
    bossItem->setActive(!hasChests);
    _check_UI->setActive(m_floor.Record);
    clearText->setActive(m_floor.Clear == EndlessFloor::State::cleared);
    heroGo->setActive(standsHere);
    _now_Sfx->setActive(standsHere);
    enterFight->setActive(standsHere && !hasChests);
    getReward->setActive(standsHere && hasChests);
    Hint->setActive(standsHere && CUIHint::IsHintActive(HintType::eEndlessLevel));
    if (standsHere) HeroIcon->setTexture(LoadIcon(The<PlayerAvatar>().GetIcon()));
}

void EndlessInstanceSlot::onMainButton() {
    if (actionlock || m_floor.Clear == EndlessFloor::State::cleared) return;
    if (m_floor.Clear == EndlessFloor::State::locked) TheWindows().ShowAlertKey("UI250006");
    else if (m_floor.LevelID == EndlessFloor::rewardFloor) openReward();
    else if (CUIManager::CheckEquipmentBag()) onFight(m_floor.LevelID);
}

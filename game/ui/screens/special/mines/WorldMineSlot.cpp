#include "game/ui/screens/special/mines/WorldMineSlot.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/rankings/PlayerPlate.h"
#include "game/ui/screens/special/mines/MineViews.h"

DESCRIBE(WorldMineSlot, State1, State2, State3, State4, state2TopLabel, state2RobLabel, mineButton, mineButtonLabel,
         kindLabel, mineNum, timeLabel, guildNameLabel, mineStoneTexture, stoneMotion, Owner, teamGrid, ("private"),
         state, m_index, m_mine)

WorldMineSlot::MineState WorldMineSlot::StateOf(int index) {
    using enum MineState;
    const MineManager& mines = *ThePlayer().mineManager;
    const Ref<MineWorld> mine = mines.m_MineWorld.valueOr(index);
    if (mines.IsMineRob(index)) return eRobed;
    if (!mine || mine->m_sOwnerName.empty() || mine->m_iOwnerID == 0 || !mine->m_bUsing) return eEmpty;
    if (!mine->IsOwn()) return eOther;
    return mine->MineTimeCountDown() > 0 ? eMy : eEnd;
}

void WorldMineSlot::Show(int index) {
    using enum MineState;
    m_index = index;
    m_mine = ThePlayer().mineManager->m_MineWorld.valueOr(index);
    object().setActive(m_mine != nullptr);
    if (!m_mine) return;

    state = StateOf(index);
    State1->setActive(state == eOther);
    State2->setActive(state == eEnd || state == eRobed);
    State3->setActive(state == eEmpty);
    State4->setActive(state == eMy);
    state2TopLabel->setActive(state != eRobed);
    state2RobLabel->setActive(state == eRobed);
    mineNum->setText(concat(m_mine->m_iID));
    mineNum->object().parent()->setActive(state != eRobed);
    timeLabel->setText(MineViews::CountDownText(m_mine->MineTimeCountDown()));
    MineViews::ShowMiners(teamGrid, state == eOther || state == eMy ? m_mine->m_Heros : List<Ref<Hero>>(),
                          state == eMy);
    ShowStone();
    ShowButton();
    if (state == eOther) ShowOwner();
}

void WorldMineSlot::ShowStone() {
    using enum MineManager::WorldMineType;
    // Each type has three pictures in a row: another player's, the player's, and a free one.
    const MineManager::WorldMineType type = MineManager::GetMineType(m_mine->m_iID);
    const int first = type == Money ? 70 : type == Exp ? 67 : 64;
    MineViews::ShowStone(*mineStoneTexture, first + (state == MineState::eOther   ? 0
                                                     : state == MineState::eEmpty ? 2
                                                                                  : 1));
    stoneMotion->crossFade(state == MineState::eMy ? "UIRunesWorldWar_04" : "UIRunesWorldWar_01");
    kindLabel->setText(MineViews::NameOf(*m_mine));
}

void WorldMineSlot::ShowButton() {
    using enum MineState;
    mineButton->object().setActive(state != eMy);
    mineButton->setNormalSprite(state == eOther   ? "ID_button_p02"
                                : state == eEmpty ? "ID_button_p03"
                                                  : "ID_button_p01");
    mineButtonLabel->setKey(state == eOther ? "UI320022" : state == eEmpty ? "UI320023" : "UI320003");
}

void WorldMineSlot::ShowOwner() {
    Owner->Show(m_mine->m_sOwnerName, m_mine->m_iOwnerLevel, concat(m_mine->m_iOwnerIconHero));
    guildNameLabel->setText(m_mine->m_sGuildName.empty() ? Translations::text("UI20722") : m_mine->m_sGuildName);
}

void WorldMineSlot::update() {
    if (state != MineState::eMy) return;
    const int secondsLeft = m_mine->MineTimeCountDown();
    if (secondsLeft > 0) timeLabel->setText(MineViews::CountDownText(secondsLeft));
    else Show(m_index);
}

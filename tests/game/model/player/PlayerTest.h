#pragma once
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/quests/QuestRecord.h"
#include "tests/support/GameTest.h"

/// An empty player without a server, for the rules that the client applies by itself.
class PlayerTest : public GameTest {
protected:
    /// Gives the player a quest for each target, which counts what is reported for it.
    void watch(const List<QuestCondition>& targets) {
        std::string rows = "QuestID, TargetType1, TargetParam1, TargetValue1";
        for (int i = 0; i < targets.size(); ++i)
            rows += concat('\n', i, ", ", targets[i].m_iType, ", ", targets[i].m_iParam, ", 9999999");
        setTable(data.mQuestTable, rows);
        player.questrecord = make<QuestRecord>();
        player.QuestRefresh();
    }
    /// The progress of those quests.
    List<int> watched() const {
        List<int> progress;
        for (const Ref<Quest>& quest : player.questrecord->GetQuestLists()) progress.add(quest->m_Progress[0]);
        return progress;
    }
    template<class Param> static QuestCondition target(QuestType type, Param param) {
        return {static_cast<int>(type), static_cast<int>(param)};
    }

    Hero& addHero(int id, int level = 1) {
        player.Heros->AddHero(make<Hero>(id, 1, level, 1));
        return *player.GetHeroByID(id);
    }

    MainPlayer& player = *MainPlayer::Instance();
};

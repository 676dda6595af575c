#pragma once
#include "game/model/player/PlayerTopic.h"
#include "game/rules/QuestTypes.h"

class ActivityQuestRecord;
class ActivityRanking;
class ActivityShop;
class AramManger;
class ChangeNameManager;
class ChessBoardManager;
class EnchantingManager;
class ExpeditionManager;
class FetterManager;
class FormationPVPManager;
class GiftsManager;
class GrowingStampRecord;
class GuildManager;
class Hero;
class HeroAlbum;
class HeroGroupList;
class ItemRankUpManager;
class LobbyFakePeople;
class MercenaryManager;
class MineManager;
class NationalWarsManager;
class PeakManager;
class PlayerLevelGift;
class QuestRecord;
class RelicRecord;
class RuvoCardLog;
class StaticActivityQuest;
class TalkManager;
class TraceBackRecord;
class WorldBossManager;

/// The models of the features that an account takes part in. Each login replaces them: keep none across it.
///
/// It is part of `Player`, which half of the game sees, so a new feature's model isn't listed here. It is a topic with
/// a door of its own (docs/account.md).
class PlayerManagers : public PlayerTopic<PlayerManagers> {
public:
    /// Tells the quests, the activity quests and the level gifts of something that may count for them.
    void QuestAddRecord(QuestType type, int param, int value);
    /// Reports that a system was used, or a currency spent, to both kinds of goal that count it.
    void QuestUseSystem(QuestSystem system, int value);
    /// Reports that the hero's power may have changed.
    void QuestHeroPower(Hero& hero);
    /// Brings the progress of all three up to the player's present state.
    void QuestRefresh();
    /// A refresh makes badges look again, and those must not start another.
    bool IsRefreshingQuests() const { return m_refreshingQuests; }

    /// On an account switch: forgets the activities' models that outlive a logout.
    void ChangePlayerClearDict();

    Ref<HeroAlbum> Heros;
    Ref<HeroGroupList> HeroTeam;
    Ref<RelicRecord> relicRecord;
    Ref<ItemRankUpManager> itemRankUpManager;
    Ref<EnchantingManager> enchantingManager;
    Ref<FetterManager> fetterManager;
    Ref<GrowingStampRecord> growingStampRecord;
    Ref<ExpeditionManager> expeditionManager;
    Ref<ChangeNameManager> changeNameManager;
    Ref<TraceBackRecord> traceBackRecord;

    Ref<GuildManager> GuildInformation;
    Ref<PeakManager> peakManager;
    Ref<MercenaryManager> Mercenarys;
    Ref<TalkManager> TalkInformation;
    Ref<GiftsManager> giftManager;
    Ref<AramManger> aramManger;
    Ref<FormationPVPManager> FormationPVPInfor;
    Ref<WorldBossManager> worldBossManager;
    Ref<MineManager> mineManager;
    Ref<NationalWarsManager> nationalWarsManager;
    Ref<ChessBoardManager> ChessBoardList;
    Ref<LobbyFakePeople> lobbyFakePeople;

    Ref<QuestRecord> questrecord;
    Ref<ActivityQuestRecord> activityQuestRecord;
    Ref<StaticActivityQuest> staticactivituquest;
    Ref<ActivityShop> m_ActivityShop;
    Ref<ActivityRanking> activityRanking;
    Ref<RuvoCardLog> RuvoCardLogData;
    Ref<PlayerLevelGift> PlayerLevelGiftData;

protected:
    void CreateManagers();

private:
    bool m_refreshingQuests = false;
};

#include "game/model/player/PlayerManagers.h"

#include "game/model/Feedback.h"
#include "game/model/activities/ActivityRanking.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/activities/RuvoCardLog.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/guild/PeakManager.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/ChangeNameManager.h"
#include "game/model/player/bag/EnchantingManager.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/special/ChessBoardManager.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/model/special/MineManager.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/model/special/WorldBossManager.h"
#include "game/model/store/GiftsManager.h"
#include "game/model/town/LobbyFakePeople.h"

void PlayerManagers::CreateManagers() {
    Heros = make<HeroAlbum>();
    HeroTeam = make<HeroGroupList>();
    relicRecord = make<RelicRecord>();
    itemRankUpManager = make<ItemRankUpManager>();
    enchantingManager = make<EnchantingManager>();
    fetterManager = make<FetterManager>();
    growingStampRecord = make<GrowingStampRecord>();
    expeditionManager = make<ExpeditionManager>();
    changeNameManager = make<ChangeNameManager>();
    traceBackRecord = make<TraceBackRecord>();

    GuildInformation = make<GuildManager>();
    peakManager = make<PeakManager>();
    Mercenarys = make<MercenaryManager>();
    TalkInformation = make<TalkManager>();
    giftManager = make<GiftsManager>();
    aramManger = make<AramManger>();
    FormationPVPInfor = make<FormationPVPManager>();
    worldBossManager = make<WorldBossManager>();
    mineManager = make<MineManager>();
    nationalWarsManager = make<NationalWarsManager>();
    ChessBoardList = make<ChessBoardManager>();
    lobbyFakePeople = make<LobbyFakePeople>();

    questrecord = make<QuestRecord>();
    activityQuestRecord = make<ActivityQuestRecord>();
    staticactivituquest = make<StaticActivityQuest>();
    m_ActivityShop = make<ActivityShop>();
    activityRanking = make<ActivityRanking>();
    RuvoCardLogData = make<RuvoCardLog>();
    PlayerLevelGiftData = make<PlayerLevelGift>();
}

void PlayerManagers::QuestAddRecord(QuestType type, int param, int value) {
    questrecord->AddRecord(type, param, value);
    activityQuestRecord->AddRecord(type, param, value);
    PlayerLevelGiftData->AddRecord(type, param, value);
}

void PlayerManagers::QuestUseSystem(QuestSystem system, int value) {
    QuestAddRecord(QuestType::StaticUseSystem, static_cast<int>(system), value);
    QuestAddRecord(QuestType::UseSystem, static_cast<int>(system), value);
}

void PlayerManagers::QuestHeroPower(Hero& hero) {
    QuestAddRecord(QuestType::HeroPower, hero.m_iHeroID, hero.Power());
    questrecord->CheckHeroPower(hero.Power());
}

void PlayerManagers::QuestRefresh() {
    if (std::exchange(m_refreshingQuests, true)) return;
    guarded("MainPlayer::QuestRefresh", [this] {
        questrecord->Refresh();
        activityQuestRecord->Refresh();
        PlayerLevelGiftData->RefreshValue();
        Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
        Notify::ActivitiesChanged();
    });
    m_refreshingQuests = false;
}

void PlayerManagers::ChangePlayerClearDict() {
    m_ActivityShop = make<ActivityShop>();
    activityRanking = make<ActivityRanking>();
}

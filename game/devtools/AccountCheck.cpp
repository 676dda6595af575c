#include "game/devtools/AccountCheck.h"

#include "engine/scene/Scenes.h"
#include "game/data/TeamTypes.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/special/ChessBoardManager.h"
#include "game/session/Main.h"

DESCRIBE(AccountCheck, Run)

namespace {

/// The fields of a struct of whole numbers.
template<class Counters> ValueList numbersOf(const Counters& counters) {
    ValueList numbers;
    numbers.append(std::bit_cast<std::array<int, sizeof(Counters) / sizeof(int)>>(counters));
    return numbers;
}

Value profileState(MainPlayer& player) {
    ValueMap money;
    for (int slot = 0; slot < static_cast<int>(EMoney::eCount); ++slot)
        money[concat(slot)] = player.GetMoney(static_cast<EMoney>(slot));
    DailyGuildCounters guild = player;
    guild.guildgiftcount = 0; // a guild hands its drops out unasked, so their window asks for this anew
    return ValueMap{{"id", player.AccountID()},
                    {"name", player.Username()},
                    {"renames", player.ReNameCount()},
                    {"icon", player.IconHero()},
                    {"level", player.Level()},
                    {"exp", player.EXP()},
                    {"vipExp", player.VIPExp()},
                    {"teamPowerLevel", player.teamPowerLevel},
                    {"firstLogin", player.FirstLogin()},
                    {"money", money},
                    {"today", numbersOf<DailyCounters>(player)},
                    {"guild today", numbersOf(guild)},
                    {"stamina", player.noUpdateStamina()},
                    {"bossStamina", player.noUpdateBossStamina()},
                    {"warStamina", player.noUpdateNationalWarsStamina()},
                    {"skillPoints", player.SkillPoint()},
                    {"freeStamina", player.FreeStaminaAmount()}};
}

Value bagState(MainPlayer& player) {
    ValueMap bag;
    for (const auto& [id, stack] : player.itembag)
        if (stack->Amount != 0) bag[id] = stack->Amount;
    return bag;
}

Value heroesState(MainPlayer& player) {
    ValueMap heroes;
    for (const Ref<Hero>& hero : player.Heros->GetHeroLists()) {
        ValueMap data = hero->ToData();
        data["nowskin"] = hero->SkinID();
        List<int> wings = hero->m_iWing;
        std::ranges::sort(wings);
        data["wings"] = Value::listOf(wings);
        data["skins"] = Value::listOf(hero->m_iSkinState);
        for (Value& part : data["parts"].list())
            if (part == "") part = "0";
        heroes[concat(hero->m_iHeroID)] = data;
    }
    return heroes;
}

Value growthState(MainPlayer& player) {
    ValueMap growth;
    for (const auto& [index, team] : player.HeroTeam->m_GroupList) {
        // These last for one visit or one fight, and change without a word to the server.
        using namespace Game::UseTeamIndex;
        if (List<int>{RankARAM, GuildARAM, FormationPVP, NationalWars}.contains(index)) continue;
        for (const auto& [slot, member] : team->m_Group)
            if (member.m_iID != 0) growth[concat("team ", index, " slot ", slot)] = member.m_iID;
    }
    for (const auto& [position, relic] : player.relicRecord->record)
        growth[concat("relic ", position)] = ValueList{relic->itemID,
                                                       relic->level,
                                                       relic->star,
                                                       relic->IsNeedLvBreak(),
                                                       relic->IsNeedStarBreak(),
                                                       relic->levelBreakLv,
                                                       relic->starBreakLv,
                                                       Value::listOf(relic->Slot)};
    growth["resonance"] = ValueList{player.relicRecord->miniLevel, player.relicRecord->miniStar};
    for (const auto& [heroID, bonds] : player.fetterManager->FetterRecord)
        for (const Ref<Fetter>& bond : bonds)
            if (bond->Rank > 0)
                growth[concat("bond ", heroID, " ", bond->HeroID)] = ValueList{bond->Rank, bond->Level, bond->Equip};
    for (const auto& [id, stamp] : player.growingStampRecord->record())
        growth[concat("stamp ", id)] = player.growingStampRecord->getLevel(id);
    for (const auto& [id, square] : player.ChessBoardList->ChessBoardData)
        growth[concat("square ", id)] = ValueList{square->Level, square->HeroID};
    return growth;
}

void listDifferences(const std::string& path, const Value& client, const Value& ledger,
                     List<std::string>& differences) {
    if (client == ledger) return;
    if (!client.isMap() || !ledger.isMap()) {
        differences.add(concat(path, ": the client has ", toJson(client), ", the ledger ", toJson(ledger)));
        return;
    }
    ValueMap members = client.map();
    for (const auto& [key, member] : ledger.map()) members.tryAdd(key, member);
    for (const std::string& key : members.keys())
        listDifferences(concat(path, '/', key), client[key], ledger[key], differences);
}

} // namespace

void AccountCheck::Run() {
    const auto report = [account = Account(), quests = Quests()] {
        const Value loaded = Account();
        ForgiveLateRecovery(account, loaded);
        List<std::string> differences = Differences(account, loaded);
        differences.append(Differences(quests, Quests()));
        for (const std::string& difference : differences) logError(difference);
        if (differences.empty()) logInfo("The account equals the ledger.");
        Scenes::load(Main::LobbyScene);
    };
    MainPlayer::Instance()->setOnlineTime(true); // only the device counts it
    Main::DownloadNecessaryData({nullptr, report});
}

Value AccountCheck::Account() {
    MainPlayer& player = *MainPlayer::Instance();
    return ValueMap{{"profile", profileState(player)},       {"bag", bagState(player)},
                    {"heroes", heroesState(player)},         {"growth", growthState(player)},
                    {"stages", toValue(player.stagerecord)}, {"starBoxes", toValue(player.stagestarrecord)}};
}

Value AccountCheck::Quests() {
    MainPlayer& player = *MainPlayer::Instance();
    player.QuestRefresh();
    ValueMap state{{"activity points", player.activiteValue}, {"PvP points", player.PVPValue}};
    for (const auto& [id, quest] : player.questrecord->m_Quest) state[concat(id)] = Value::listOf(quest->m_Progress);
    // These stop counting at their targets, the client a moment later than the server.
    for (const auto& [uid, quest] : player.activityQuestRecord->record)
        state[uid] = std::min(quest->value(), quest->targetValue);
    for (const auto& [id, gift] : player.PlayerLevelGiftData->LevelGiftRecord)
        state[concat("gift ", id)] = std::min(gift->Value, gift->AppearValue);
    return state;
}

List<std::string> AccountCheck::Differences(const Value& client, const Value& ledger) {
    List<std::string> differences;
    listDifferences("", client, ledger, differences);
    return differences;
}

void AccountCheck::ForgiveLateRecovery(const Value& client, const Value& ledger) {
    for (const char* name : {"stamina", "bossStamina", "warStamina", "skillPoints", "freeStamina"})
        if (const Value& amount = ledger["profile"][name]; amount == client["profile"][name].integer() + 1)
            client["profile"].map()[name] = amount;
}

#include "tests/balance/CarefulPlayer.h"

#include "game/data/CommonData.h"
#include "game/data/DataTypes.h"
#include "game/model/battle/BattleInfo.h"
#include "game/rules/ItemId.h"

namespace {

constexpr int slotCount = 6, skillCount = 4;

/// All that lies in the plan of a battle, however deep in lists.
void pickUp(const Value& planned, ValueMap& drops) {
    constexpr int all = 1'000'000;
    if (planned.isList())
        for (const Value& element : planned.list()) pickUp(element, drops);
    else if (planned.isMap() && !planned["itemID"].isNone()) drops[planned["itemID"].text()] = all;
}

int playerLevelFor(int levelID) { return TheTables().mLevelTable.GetValue(levelID, "TeamLevel", 0); }

bool isOfTheStory(int levelID) {
    constexpr int storyType = 10;
    return BattleInfo::getLevelBattleNumber(levelID) == storyType && levelID != BattleInfo::openingLevelID;
}

bool comesBefore(int storyLevel, int levelID) {
    return isOfTheStory(levelID) ? storyLevel < levelID : playerLevelFor(storyLevel) <= playerLevelFor(levelID);
}

} // namespace

void CarefulPlayer::playStoryUpTo(int levelID) {
    int lastWon = 0;
    const auto reachPlayerLevelFor = [&](int next) {
        while (lastWon != 0 && server.ledger()["profile"]["level"].integer() < playerLevelFor(next)) win(lastWon);
    };
    for (const int storyLevel : TheTables().mLevelTable.GetIDList()) {
        if (!isOfTheStory(storyLevel) || !comesBefore(storyLevel, levelID)) continue;
        reachPlayerLevelFor(storyLevel);
        win(storyLevel);
        lastWon = storyLevel;
    }
    if (isOfTheStory(levelID)) reachPlayerLevelFor(levelID);
}

bool CarefulPlayer::ask(std::string_view action, const ValueMap& params) {
    const Value reply = server.ask(action, params);
    return reply["error_id"].isNone() && reply["errorcode"].isNone();
}

void CarefulPlayer::win(int levelID) {
    lineUpFor(levelID);
    server.order("give 7 20");
    const Value entry = server.ask("fighting/enterinstance", {{"levelID", levelID}});
    ValueMap drops{{"100", 1'000'000}}; // gold
    for (const auto& [name, planned] : entry["instance"].map()) pickUp(planned, drops);
    if (!ask("fighting/clearinstance", {{"getDrop", drops}, {"getRank", 3}}))
        throw Fault(concat("Level ", levelID, " can't be entered yet: ", toJson(entry)));
    server.order("clock +1200");
    claim();
    if (isSpending) spend();
}

void CarefulPlayer::lineUpFor(int levelID) {
    ValueList members;
    for (const int heroID : ownedMembers()) members.add(heroID);
    const int group = TheTables().mLevelTable.GetValue(levelID, "Team", 0);
    server.order(concat("set teams.", group, " ", toJson(members)));
}

List<int> CarefulPlayer::ownedMembers() {
    constexpr int teamSize = 3;
    List<int> owned = team;
    const Value heroes = server.ledger()["heroes"];
    owned.removeIf([&heroes](int heroID) { return heroes[concat(heroID)].isNone(); });
    while (owned.size() > teamSize) owned.removeAt(owned.size() - 1);
    return owned;
}

/// What is paid once, by the story's and the growth's quests and by the stars of the chapters.
void CarefulPlayer::claim() {
    constexpr int boxCount = 3;
    for (bool hasMore = true; std::exchange(hasMore, false);)
        for (const int questID : TheTables().mQuestTable.GetIDList())
            if (TheTables().mQuestTable.GetValue(questID, "ResetType", 0) == 0)
                hasMore |= ask("quest/finishquest", {{"id", concat(questID)}});
    for (const int stageID : TheTables().mStarRewardTable.GetIDList())
        for (int box = 1; box <= boxCount; ++box) ask("player/stagestarreward", {{"stageID", stageID}, {"star", box}});
}

void CarefulPlayer::spend() {
    drinkPotions();
    for (const int heroID : ownedMembers()) wearBestPieces(heroID);
    // A step at a time, so that the coins are shared.
    for (bool isGrowing = true; std::exchange(isGrowing, false);)
        for (const auto raise : {&CarefulPlayer::raiseRank, &CarefulPlayer::raiseSkills, &CarefulPlayer::enhancePieces})
            for (const int heroID : lowestFirst("rank")) isGrowing |= (this->*raise)(heroID);
}

List<int> CarefulPlayer::lowestFirst(std::string_view member) {
    const Value heroes = server.ledger()["heroes"];
    List<int> members = ownedMembers();
    std::ranges::sort(members, {}, [&](int heroID) {
        return std::pair(heroes[concat(heroID)][member].integer(), team.indexOf(heroID));
    });
    return members;
}

void CarefulPlayer::wearBestPieces(int heroID) {
    const Value ledger = server.ledger();
    for (int slot = 0; slot < slotCount; ++slot) {
        const std::string worn = ledger["heroes"][concat(heroID)]["parts"].list()[slot].text();
        List<std::string> pieces;
        for (const auto& [id, amount] : ledger["bag"].map()) {
            const TableRow row = TheTables().mItemTable.Row(ItemId::Of(id).tableID);
            if (row.Get("Item_Type", ItemType::None) == ItemType::NewEquip &&
                PartSlotOf(row.Get("EquipType", 0)) == slot)
                pieces.add(id);
        }
        // The last digit of the table's id is the tier, and the rank follows it.
        const auto quality = [](const std::string& id) {
            const ItemId piece = ItemId::Of(id);
            return std::tuple(piece.tableID % 10, piece.rank, piece.enhanceLevel);
        };
        std::ranges::sort(pieces, std::greater(), quality);
        for (const std::string& id : pieces) {
            if (worn.size() > 1 && quality(worn) >= quality(id)) break;
            if (ask("hero/equippart", {{"id", heroID}, {"part", slot}, {"heroItemID", worn}, {"item", id}})) break;
        }
    }
}

void CarefulPlayer::drinkPotions() {
    for (const int potion : {511003, 511002, 511001}) {
        const auto drink = [this, potion](int heroID) {
            return ask("player/useitemdict", {{"hero_id", heroID}, {"item_dict", ValueMap{{concat(potion), 1}}}});
        };
        while (std::ranges::any_of(lowestFirst("level"), drink)) {}
    }
}

bool CarefulPlayer::raiseRank(int heroID) {
    const Value rank = server.ledger()["heroes"][concat(heroID)]["rank"];
    return ask("hero/rankup", {{"id", heroID}, {"rank", rank.integer() + 1}});
}

bool CarefulPlayer::raiseSkills(int heroID) {
    bool hasRisen = false;
    for (int skill = 1; skill <= skillCount; ++skill) {
        const Value level = server.ledger()["heroes"][concat(heroID)]["skillLevel"].list()[skill - 1];
        hasRisen |=
            ask("hero/skilllevelup", {{"id", heroID}, {"skills", ValueMap{{concat(skill), level.integer() + 1}}}});
    }
    return hasRisen;
}

bool CarefulPlayer::enhancePieces(int heroID) {
    bool hasRisen = false;
    for (int slot = 0; slot < slotCount; ++slot) {
        const Value piece = server.ledger()["heroes"][concat(heroID)]["parts"].list()[slot];
        if (piece.text().size() > 1)
            hasRisen |= ask(
                "hero/enchance",
                {{"itemid", piece}, {"id", heroID}, {"index", slot}, {"ticket", "0"}, {"gem", "0"}, {"hammerID", 0}});
    }
    return hasRisen;
}

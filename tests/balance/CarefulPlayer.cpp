#include "tests/balance/CarefulPlayer.h"

#include "game/data/CommonData.h"
#include "game/data/DataTypes.h"
#include "game/model/battle/BattleInfo.h"
#include "game/rules/GuildRules.h"
#include "game/rules/ItemId.h"

namespace {

constexpr int teamSize = 3, slotCount = 6, skillCount = 4;

/// All that lies in the plan of a battle, however deep in lists.
void pickUp(const Value& planned, ValueMap& drops) {
    constexpr int all = 1'000'000;
    if (planned.isList())
        for (const Value& element : planned.list()) pickUp(element, drops);
    else if (planned.isMap() && !planned["itemID"].isNone()) drops[planned["itemID"].text()] = all;
}

int playerLevelFor(int levelID) { return TheTables().mLevelTable.GetValue(levelID, "TeamLevel", 0); }

bool isOnTheMaps(int levelID) {
    constexpr int storyType = 10;
    return BattleInfo::getLevelBattleNumber(levelID) == storyType && levelID != BattleInfo::openingLevelID;
}

/// Without the small stops, which are played once and open nothing.
bool isOfTheStory(int levelID) {
    return isOnTheMaps(levelID) && TheTables().mLevelTable.GetValue(levelID, "LevelTime", 0) >= 0;
}

/// The story, its elite stages and the caves.
bool paysForGrowth(int levelID) {
    constexpr int eliteType = 11, caveType = 20;
    const int type = BattleInfo::getLevelBattleNumber(levelID);
    return isOfTheStory(levelID) || type == eliteType || type == caveType;
}

List<int> levelsFromTheLast() {
    List<int> levels = TheTables().mLevelTable.GetIDList();
    std::ranges::reverse(levels);
    return levels;
}

} // namespace

void CarefulPlayer::playUpTo(int levelID, int playerLevelWanted) {
    playerLevelWanted = std::max(playerLevelWanted, playerLevelFor(levelID));
    const auto winNext = [&](int storyLevel) {
        if (!win(storyLevel)) throw Fault(concat("Level ", storyLevel, " can't be entered yet."));
        settle();
    };
    const auto reachPlayerLevelFor = [&](int next) {
        while (lastOfStory != 0 && playerLevel() < playerLevelFor(next)) winNext(lastOfStory);
    };
    for (const int storyLevel : TheTables().mLevelTable.GetIDList()) {
        if (!isOfTheStory(storyLevel) || storyLevel <= lastOfStory) continue;
        if (isOfTheStory(levelID) ? storyLevel >= levelID : playerLevelFor(storyLevel) > playerLevelWanted) break;
        reachPlayerLevelFor(storyLevel);
        winNext(storyLevel);
        lastOfStory = storyLevel;
    }
    if (isOfTheStory(levelID)) reachPlayerLevelFor(levelID);
    else repeatWhatIsOpen(playerLevelWanted);
}

void CarefulPlayer::repeatWhatIsOpen(int playerLevelWanted) {
    const List<int> levels = levelsFromTheLast();
    while (playerLevel() < playerLevelWanted) {
        for (const int levelID : levels)
            if (paysForGrowth(levelID) && playerLevel() < playerLevelWanted) win(levelID);
        settle();
    }
}

bool CarefulPlayer::winLastOf(int stageType) {
    return std::ranges::any_of(levelsFromTheLast(), [this, stageType, level = playerLevel()](int levelID) {
        return BattleInfo::getLevelBattleNumber(levelID) == stageType && playerLevelFor(levelID) <= level &&
               win(levelID);
    });
}

int CarefulPlayer::nextOfTheStory() {
    const Value won = server.ledger()["stages"];
    const List<int> levels = TheTables().mLevelTable.GetIDList();
    const int* next =
        levels.findIf([&won](int levelID) { return isOnTheMaps(levelID) && won[concat(levelID)].isNone(); });
    return next ? *next : 0;
}

bool CarefulPlayer::ask(std::string_view action, const ValueMap& params) {
    const Value reply = server.ask(action, params);
    return reply["error_id"].isNone() && reply["errorcode"].isNone() && reply["errorCode"].isNone();
}

bool CarefulPlayer::win(int levelID) {
    lineUpFor(levelID);
    if (!isByTheClock) server.order("give 7 20");
    const Value entry = server.ask("fighting/enterinstance", {{"levelID", levelID}});
    if (!entry["instance"].isMap()) return false;
    ValueMap drops{{"100", 1'000'000}}; // gold
    for (const auto& [name, planned] : entry["instance"].map()) pickUp(planned, drops);
    if (!isByTheClock) server.order("clock +1200");
    return ask("fighting/clearinstance", {{"getDrop", drops}, {"getRank", 3}, {"Guild", GuildRules::fullScore}});
}

void CarefulPlayer::settle() {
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
    sellOtherPieces();
    // A step at a time, so that the coins are shared.
    for (bool isGrowing = true; std::exchange(isGrowing, false);)
        for (const auto raise : {&CarefulPlayer::raiseRank, &CarefulPlayer::raiseStar, &CarefulPlayer::raiseSkills,
                                 &CarefulPlayer::enhancePieces})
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

/// Those that the weakest could wear already, or the bag would fill up.
void CarefulPlayer::sellOtherPieces() {
    const Value weakest = server.ledger()["heroes"][concat(lowestFirst("level").front())];
    ask("player/sellitems",
        {{"level", weakest["level"]}, {"white", "1"}, {"green", "1"}, {"blue", "1"}, {"purple", "1"}});
}

void CarefulPlayer::drinkPotions() {
    for (const int potion : {511003, 511002, 511001}) {
        const auto drink = [this, potion](int heroID) {
            return ask("player/useitemdict", {{"hero_id", heroID}, {"item_dict", ValueMap{{concat(potion), 1}}}});
        };
        while (std::ranges::any_of(lowestFirst("level"), drink)) {}
    }
}

/// Combines what it lacks from what the others don't need, and waits for the level that the hero's page asks for.
bool CarefulPlayer::raiseRank(int heroID) {
    const Value ledger = server.ledger(), hero = ledger["heroes"][concat(heroID)];
    const int rank = valueAs<int>(hero["rank"]);
    const TableRow price = TheTables().mHeroEquipmentTable.Row(heroID, rank);
    for (int n = 1; n <= slotCount; ++n) {
        const int token = price.Get(concat("HeroEQItemID_", n), 0);
        const TableRow item = TheTables().mItemTable.Row(token);
        if (hero["level"].integer() < item.Get("Item_ItemLevel", 0)) return false;
        const Value material = ledger["bag"][item.Get("Item_Combinematerial1", "")];
        const bool isSpare = material.toInteger().value_or(0) > item.Get("Item_MaterialCount1", 0) + teamSize;
        if (ledger["bag"][concat(token)].isNone() && isSpare) ask("player/combineitem", {{"target_id", concat(token)}});
    }
    return ask("hero/rankup", {{"id", heroID}, {"rank", rank + 1}});
}

bool CarefulPlayer::raiseStar(int heroID) {
    const Value star = server.ledger()["heroes"][concat(heroID)]["star"];
    return ask("hero/starup", {{"id", heroID}, {"star", star.integer() + 1}});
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

#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Veteran.h"

namespace server::growth {

namespace {

void raiseSkill(Call& call, const Sheet& hero, int number, int newLevel) {
    ValueList& levels = hero.list("skillLevel");
    if (!levels.hasIndex(number - 1)) refuse(notAllowed);
    const int oldLevel = valueAs<int>(levels[number - 1]);
    if (newLevel < oldLevel) refuse(notAllowed);
    if (newLevel > settingEntry("MaxHeroSkillLevel", hero.number("rank") - 1)) refuse(skillAtCap);

    for (int level = oldLevel; level < newLevel; ++level)
        take(call, ItemIds::coin, tables().mSkillCostTable.GetValue(level, concat("SkillCost", number), 0));
    changeResource(call, Resource::skillPoints, oldLevel - newLevel);
    levels[number - 1] = newLevel;
    reportUse(call, QuestSystem::SkillLevelUp, newLevel - oldLevel);
}

Value skillLevelUp(Call& call) {
    const Sheet hero = heroOf(call, call.integer("id"));
    const Value skills = call.json("skills");
    for (const auto& [number, level] : skills.map()) raiseSkill(call, hero, valueAs<int>(number), valueAs<int>(level));
    return withResource(call, Resource::skillPoints, {{"coin", balance(call, EMoney::eCoin)}});
}

Value buySkillPoints(Call& call) {
    const std::int64_t bought = todayOf(call).add("recoverySkillPointCount", 1);
    if (bought > vipService(call, "BuySkillPoint")) refuse(noPlaysLeft);
    take(call, ItemIds::gem, settingEntry("SkillPointCost", bought - 1));
    changeResource(call, Resource::skillPoints, vipService(call, "SkillPointLimit"));
    return withGems(call, withResource(call, Resource::skillPoints, {{"count", bought}}));
}

Value summon(Call& call) {
    const int heroId = call.integer("id");
    const TableRow hero = tables().mHeroTable.Row(heroId);
    if (hero.Get("HeroDataMainID", 0) != heroId || hero.Get("InHeroUI", 0) == 0 || !addHero(call, heroId))
        refuse(notAllowed);
    for (int star = 0; star < hero.Get("HeroDataStar", 1); ++star)
        take(call, hero.Get("HeroDataSoulItemID", 0), settingEntry("StarUpCost", star));
    return ValueMap();
}

Value buyPotions(Call& call) {
    const int itemId = call.integer("itemID"), amount = call.integer("amount");
    const TableRow offer = tables().mBuyExpSettingTable.Row(itemId);
    const std::int64_t room = itemRow(itemId).Get("Item_StackCountLimit", 0) - amountOf(call, itemId);
    if (offer.Get("Value", 0) <= 0 || playerLevel(call) < offer.Get("Level", 0) || amount < 1 || amount > room)
        refuse(notAllowed);

    const EMoney slot = offer.Get("MoneyType", EMoney::eCoin);
    changeBalance(call, slot, -std::int64_t{offer.Get("Value", 0)} * amount);
    give(call, itemId, amount);
    return ValueMap{{"money", balance(call, slot)}};
}

Value starUp(Call& call) {
    constexpr int starsInTier = 5;
    const int heroId = call.integer("id");
    const Sheet hero = heroOf(call, heroId);
    const int star = hero.number("star");
    if (call.integer("star") != star + 1 || !tables().mHeroStarGrowTable.HasKey(heroId, star + 1)) refuse(notAllowed);

    const int soulId = tables().mHeroTable.GetValue(heroId, "HeroDataSoulItemID", 0);
    const std::int64_t souls = settingEntry("StarUpCost", star), ownSouls = std::min(souls, amountOf(call, soulId));
    take(call, soulId, ownSouls);
    take(call, settingEntry("UniversalSoulItemID", (star - 1) / starsInTier), souls - ownSouls);
    take(call, ItemIds::coin, settingEntry("StarUpCostMoney", star));
    hero["star"] = star + 1;
    reportProgress(call, QuestType::HadStarHero, star + 1);
    return ValueMap();
}

Value fillRankSlot(Call& call) {
    const int heroId = call.integer("id"), slot = call.integer("EquipIndex");
    const Sheet hero = heroOf(call, heroId);
    ValueList& filled = hero.list("equipment");
    if (!filled.hasIndex(slot) || filled[slot].flag()) refuse(notAllowed);

    const int itemId = tables().mHeroEquipmentTable.GetValue(heroId, static_cast<int>(hero.number("rank")),
                                                             concat("HeroEQItemID_", slot + 1), 0);
    if (itemId == 0 || hero.number("level") < itemRow(itemId).Get("Item_ItemLevel", 0)) refuse(notAllowed);
    take(call, itemId, 1);
    filled[slot] = true;
    return ValueMap();
}

/// Enough for a rank, a star, a bond's rank and a summon.
void veteranGrowth(Call& call) {
    constexpr int tokens = 4, souls = 60, bondThread = 550001, threads = 20;
    for (const auto& [heroId, hero] : partOf(call, "heroes").entries()) {
        const TableRow rank = tables().mHeroEquipmentTable.Row(valueAs<int>(heroId), valueAs<int>(hero["rank"]));
        for (int n = 1; n <= 6; ++n)
            if (const int token = rank.Get(concat("HeroEQItemID_", n), 0)) stockUp(call, concat(token), tokens);
    }
    for (const int heroId : {10101, 11001})
        stockUp(call, tables().mHeroTable.GetValue(heroId, "HeroDataSoulItemID", ""), souls);
    stockUp(call, concat(bondThread), threads);
}

const VeteranShare veteranShare{veteranGrowth};

const Routes routes{
    {"hero/summon", summon},
    {"player/buyexpitem", buyPotions},
    {"hero/skilllevelup", skillLevelUp},
    {"player/buyskillpoint", buySkillPoints},
    {"hero/starup", starUp},
    {"hero/equipitem", fillRankSlot},
};

} // namespace

} // namespace server::growth

#include "game/data/DataTypes.h"
#include "game/rules/Enhancing.h"
#include "game/rules/ItemId.h"
#include "game/rules/WingOwner.h"
#include "server/Ledger.h"
#include "server/Lifetimes.h"
#include "server/Notices.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Treasure.h"

namespace server::items {

namespace {

/// The sub-types of consumables.
enum class Potion { experience = 1, stamina = 2 };

ItemType typeOf(std::string_view itemId) { return itemRow(itemId).Get("Item_Type", ItemType::None); }

int countIn(const Value& count) {
    if (valueAs<int>(count) < 0) throw Fault("A count can't be negative.");
    return valueAs<int>(count);
}

/// Takes the potions, and answers what one of them gives.
int drink(Call& call, std::string_view itemId, int count, Potion kind) {
    const TableRow row = itemRow(itemId);
    if (typeOf(itemId) != ItemType::Consumables || row.Get("Item_SubType", Potion{}) != kind) refuse(notAllowed);
    take(call, itemId, count);
    return row.Get("Item_ExtentionValue", 0);
}

/// The last potion may carry a hero past its cap. The order of the taps isn't told, so the strongest counts as last.
void feedHero(Call& call, int heroId, const ValueMap& potions) {
    std::int64_t total = 0, strongest = 0;
    for (const auto& [itemId, count] : potions) {
        const std::int64_t exp = drink(call, itemId, countIn(count), Potion::experience);
        total += exp * countIn(count);
        if (countIn(count) > 0) strongest = std::max(strongest, exp);
    }
    if (total == 0) return;
    giveHeroExp(call, heroId, total - strongest);
    if (heroOf(call, heroId).number("level") >= heroLevelCap(call)) refuse(notAllowed);
    giveHeroExp(call, heroId, strongest);
}

void restoreStamina(Call& call, std::string_view itemId, int count) {
    changeResource(call, Resource::stamina, std::int64_t{count} * drink(call, itemId, count, Potion::stamina));
}

Value useItems(Call& call) {
    const Value potions = call.json("item_dict");
    if (const int heroId = call.integer("hero_id")) {
        feedHero(call, heroId, potions.map());
        return ValueMap();
    }
    for (const auto& [itemId, count] : potions.map()) restoreStamina(call, itemId, countIn(count));
    return withResource(call, Resource::stamina);
}

Value shareExpItem(Call& call) {
    const Value heroes = call.json("hero_dict");
    for (const auto& [heroId, count] : heroes.map())
        feedHero(call, valueAs<int>(heroId), {{call.text("item_id"), count}});
    return ValueMap();
}

List<TableRow> treasuresOf(std::string_view boxId) {
    return tables().mTreasureListTable.GetDataList(itemRow(boxId).Get("Item_ExtentionValue", 0));
}

Value openBoxes(Call& call, std::string_view boxId, int count) {
    take(call, boxId, count);
    const Sheet drops(ValueMap{});
    for (int box = 0; box < count; ++box) {
        const TableRow treasure = drawTreasure(treasuresOf(boxId));
        drops.add(idOfTreasure(treasure), treasure.Get("Drop_MaxCount", 0));
    }
    for (const auto& [itemId, amount] : drops.entries()) give(call, itemId, amount.integer());
    announceFinds(call, NoticeKind::Chest, drops.entries());
    return drops.value();
}

void pickFromBox(Call& call, std::string_view boxId, int pickedId) {
    take(call, boxId, 1);
    for (const TableRow& treasure : treasuresOf(boxId))
        if (treasure.Get("Drop_ItemID", 0) == pickedId)
            return give(call, idOfTreasure(treasure), treasure.Get("Drop_MaxCount", 0));
    refuse(notAllowed);
}

void handOverWing(Call& call, std::string_view itemId) {
    if (!ownsHero(call, HeroOfWing(tables(), itemRow(itemId).Get("Item_SubType", 0)))) refuse(notAllowed);
    take(call, itemId, 1);
    give(call, itemId, 1);
    announce(call, {.kind = NoticeKind::Wing, .number = itemRow(itemId).Get("Item_SubType", 0)});
}

Value useItem(Call& call) {
    const std::string itemId = call.text("item_id");
    const int count = countIn(call.integer("item_amount"));
    if (count > setting("UseItemMaxAmount")) refuse(notAllowed);

    ValueMap reply{{"result", true}};
    switch (typeOf(itemId)) {
    case ItemType::Consumables:
        restoreStamina(call, itemId, count);
        reply = withResource(call, Resource::stamina, {"stamina", "staminatime"}, std::move(reply));
        break;
    case ItemType::TreasureBox: reply["droplist"] = openBoxes(call, itemId, count); break;
    case ItemType::SelfChooseTreasureBox: pickFromBox(call, itemId, call.integer("ChooseItemID")); break;
    case ItemType::Wing: handOverWing(call, itemId); break;
    default: refuse(notAllowed);
    }
    return reply;
}

void combine(Call& call, std::string_view targetId, int count) {
    // These kinds use the columns of the materials for other things.
    const ItemType type = typeOf(targetId);
    if (type == ItemType::Chip || type == ItemType::HeroCard || type == ItemType::Relic) refuse(notAllowed);
    const TableRow target = itemRow(targetId);
    // What is made has the bare id: a longer one would choose its own rank and enchantments.
    if (targetId != concat(tableIdOf(targetId)) || target.Get("Item_Combinematerial1", 0) == 0) refuse(notAllowed);

    for (const auto& [materialId, amount] : combinePrice(target)) take(call, materialId, amount * count);
    give(call, targetId, count);
}

Value combineOne(Call& call) {
    combine(call, call.text("target_id"), 1);
    return ValueMap{{"coin", balance(call, EMoney::eCoin)}};
}

Value combineMany(Call& call) {
    const Value steps = call.json("itemlist");
    for (const Value& step : steps.list())
        for (const auto& [targetId, count] : step.map()) combine(call, targetId, countIn(count));
    return ValueMap{{"coin", balance(call, EMoney::eCoin)}};
}

void sell(Call& call, std::string_view itemId, std::int64_t count) {
    const TableRow row = itemRow(itemId);
    const ItemId fields = ItemId::Of(itemId);
    const bool isPiece = typeOf(itemId) == ItemType::NewEquip;
    if (fields.lock != 0 || !partOf(call, "bag").has(itemId)) refuse(notAllowed);

    const int rank = isPiece ? fields.PieceRank() : row.Get("Item_Rank", 1);
    const int price = std::max(0, row.Get("Item_SellPrice", 0)) * (row.Get("EquipType", 0) >= 1 ? rank : 1);
    take(call, itemId, count);
    give(call, ItemIds::coin,
         count * price + EnhancingRefund(tables(), fields.enhanceLevel, setting("SellEquipEnhanceRate")));
    if (isPiece) give(call, row.Get("Item_SellItem", 0), count * row.Get("Itme_SellItemAmount", 0));
}

Value sellStack(Call& call) {
    if (call.has("item_DeleteTime")) chooseUnit(call, call.text("item_id"), call.wideInteger("item_DeleteTime"));
    sell(call, call.text("item_id"), call.amount("item_amount"));
    return ValueMap();
}

Value sellPieces(Call& call) {
    constexpr std::array rankNames{"white", "green", "blue", "purple"};
    const ValueMap stacks = partOf(call, "bag").entries();
    for (const auto& [itemId, count] : stacks) {
        const ItemId piece = ItemId::Of(itemId);
        const std::size_t rank = piece.PieceRank();
        const bool isTicked = rank <= rankNames.size() && call.text(rankNames[rank - 1]) == "1";
        if (typeOf(itemId) == ItemType::NewEquip && isTicked && piece.lock == 0 &&
            itemRow(itemId).Get("Item_ItemLevel", 0) <= call.integer("level"))
            sell(call, itemId, count.integer());
    }
    return ValueMap{{"result", true}};
}

const Routes routes{
    {"player/useitem", useItem},        {"player/useitemdict", useItems},        {"player/useexpitem", shareExpItem},
    {"player/combineitem", combineOne}, {"player/combineitemdict", combineMany}, {"player/sellitem", sellStack},
    {"player/sellitems", sellPieces},
};

} // namespace

} // namespace server::items

/*
 * Swaps pieces between the bag and a hero, rolls new enchantments for them and raises their rank.
 * Enchantments and rank are part of the item id, so both changes parse the id, alter some fields
 * and let the piece become the new id. Enchanting takes two requests: the roll is paid for and
 * kept in the ledger's part "roll", and the piece changes only when the client confirms that roll.
 */
#include "game/data/DataTypes.h"
#include "game/rules/Enhancing.h"
#include "game/rules/ItemId.h"
#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Notices.h"
#include "server/Piece.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::equipment {

namespace {

// The hero's row lists what a slot accepts in numbered columns, Head1, Head2 and so on for slot 0,
// and the first missing number ends the search.
bool fitsSlot(int heroId, int slot, const TableRow& item) {
    constexpr std::array slotNames{"Head", "Body", "Shoes", "RightHand", "LeftHand", "Accessories"};
    if (item.Get("Item_Type", ItemType::None) != ItemType::NewEquip) return false;
    const TableRow accepted = tables().mHeroPartsTable.Row(heroId);
    for (int n = 1; accepted.Find(concat(slotNames.at(slot), n)); ++n)
        if (accepted.Get(concat(slotNames.at(slot), n), 0) == item.Get("EquipType", -1)) return true;
    return false;
}

Value equipPart(Call& call) {
    const int heroId = call.integer("id"), slot = call.integer("part");
    const Sheet hero = heroOf(call, heroId);
    ValueList& parts = hero.list("parts");
    // The client names what it believes to be in the slot, so a request made from an outdated view
    // is refused.
    if (!parts.hasIndex(slot) || parts[slot] != call.text("heroItemID")) refuse(notAllowed);

    const std::string newId = call.text("item");
    if (!newId.empty()) {
        const TableRow item = itemRow(newId);
        if (!fitsSlot(heroId, slot, item) || hero.number("level") < item.Get("Item_ItemLevel", 0)) refuse(notAllowed);
        take(call, newId, 1);
    }
    give(call, parts[slot].text(), 1);
    // An empty slot is written as "0", while the request asks for one with an empty item.
    parts[slot] = newId.empty() ? "0" : newId;
    return ValueMap();
}

[[noreturn]] void refuseEnchanting() { refuseWith({{"errorCode", "1"}}); }

void payForRoll(Call& call, int rank) {
    const Dictionary<int, int> price = PriceOfRoll(tables(), rank, enchantingDiscount(call));
    if (price.empty()) refuseEnchanting();
    for (const auto& [itemId, amount] : price) {
        if (amountOf(call, itemId) < amount) refuseEnchanting();
        take(call, itemId, amount);
    }
}

Value rollEnchantments(Call& call) {
    requireOpen(call, "Enchanting");
    const Piece piece{call.text("itemID"), call.integer("heroID"), call.integer("partIndex")};
    if (!piece.isThere(call)) refuse(notAllowed);
    ItemId rolled = ItemId::Of(piece.id);
    const List<int> allowed =
        EnchantmentsFor(tables(), PartSlotOf(itemRow(piece.id).Get("EquipType", 0)), rolled.PieceRank());
    // Answered before the payment, so a piece that has nothing to draw from costs nothing.
    if (allowed.empty()) return ValueMap{{"enchantingString", ""}};

    payForRoll(call, rolled.PieceRank());
    reportProgress(call, QuestType::Enchanting, 0);
    reportUse(call, QuestSystem::UseEnchanting);
    // Each place is drawn on its own, so the same enchantment can come more than once.
    for (int& enchantment : rolled.enchantings) enchantment = Random::shared().pick(allowed);
    // Replaces a roll that wasn't confirmed; only the latest one can be. The piece itself is still
    // unchanged.
    partOf(call, "roll").entries() = {{"from", piece.id}, {"to", rolled.ToText()}};
    return ValueMap{{"enchantingString", rolled.ToText()}};
}

Value confirmEnchantments(Call& call) {
    const Piece piece{call.text("itemID"), call.integer("heroID"), call.integer("index")};
    const Sheet roll = partOf(call, "roll");
    // The roll must have been made for this id, and its result must be the one that the client
    // confirms.
    if (!piece.isThere(call) || roll.text("from") != piece.id || roll.text("to") != call.text("enchantingString"))
        refuseEnchanting();
    piece.become(call, roll.text("to"));
    // Cleared once it is used, so that one payment doesn't change a piece twice.
    roll.entries().clear();
    return ValueMap();
}

enum RankUpError { noHero = 3333, noCoin = 4444, wrongPieces = 5555, noRankUp = 6666 };

[[noreturn]] void refuseRankUp(RankUpError error) { refuseWith({{"errorCode", concat(static_cast<int>(error))}}); }

/// A material names the piece that it serves.
void takeRankUpMaterials(Call& call, int tableId, int needed) {
    // The materials are numbered from 0. With 2 needed, entries 0 and 1 are used, and an entry 2
    // means that too many were sent.
    if (call.has(concat("materialItemID", needed))) refuseRankUp(wrongPieces);
    for (int i = 0; i < needed; ++i) {
        const std::string materialId = call.body()[concat("materialItemID", i)].text();
        if (itemRow(materialId).Get("Item_RankUpItemID", 0) != tableId || amountOf(call, materialId) < 1 ||
            ItemId::Of(materialId).lock != 0)
            refuseRankUp(wrongPieces);
        // Taken before the next one is looked at, so an id that is listed twice must be owned
        // twice.
        take(call, materialId, 1);
    }
}

Value rankUpPiece(Call& call) {
    requireOpen(call, "ItemRankUp");
    const Piece piece{call.text("targetItemID"), call.integer("heroID"), call.integer("index")};
    if (piece.heroId != 0 && !ownsHero(call, piece.heroId)) refuseRankUp(noHero);
    const TableRow row = itemRow(piece.id);
    if (row.Get("Item_RankUpItemID", 0) == 0 || piece.id.size() < ItemId::fullLength) refuseRankUp(noRankUp);
    const int coins = row.Get("Item_RankUpCoinAmount", 0);
    if (amountOf(call, ItemIds::coin) < coins) refuseRankUp(noCoin);

    take(call, ItemIds::coin, coins);
    takeRankUpMaterials(call, tableIdOf(piece.id), row.Get("Item_RankUpItemAmount", 0));
    // Checked last, so that the piece can't be its own material.
    if (!piece.isThere(call)) refuseRankUp(wrongPieces);
    // Starts from the old id, so that enchantments and the other fields carry over; only the table
    // id and the rank are set anew.
    ItemId raised = ItemId::Of(piece.id);
    raised.tableID = row.Get("Item_AfterRankUpItemID", 0);
    raised.rank = raised.PieceRank() + 1;
    piece.become(call, raised.ToText());
    announce(call, {.kind = NoticeKind::Forged, .itemId = concat(piece.id, ":", raised.ToText())});
    return ValueMap{{"errorCode", "0"}};
}

const Routes routes{
    {"hero/equippart", equipPart},
    {"hero/useenchanting", rollEnchantments},
    {"hero/confirmenchanting", confirmEnchantments},
    {"hero/useitemrankup", rankUpPiece},
};

} // namespace

} // namespace server::equipment

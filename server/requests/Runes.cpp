#include "game/data/DataTypes.h"
#include "game/rules/RuneRules.h"
#include "server/Leaderboards.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Veteran.h"

namespace server::runes {

namespace {

constexpr int slotCount = 4;

/// A slot of one of the player's relics.
struct Slot {
    Slot(Call& call, int position, int index)
        : call(call), relic(partOf(call, "relics").section(concat(position))), member(concat("slot", index + 1)),
          socket(RuneRules::Socket::Of(tables(), relic.number("itemID"), std::clamp(index, 0, slotCount - 1))) {
        requireOpen(call, "Rune");
        if (relic.empty() || index < 0 || index >= slotCount) refuse(notAllowed);
    }

    bool isOpen() const { return playerLevel(call) >= socket.playerLevel; }
    int rune() const { return relic.number(member); }

    /// 0 empties it. Answers the reply, which names the rune that has returned to the bag.
    Value put(int runeId) const {
        const int old = rune();
        take(call, runeId, 1);
        if (old != 0) addToBag(call, concat(old), 1);
        relic[member] = runeId;
        return ValueMap{{"result", true}, {"ItemID", concat(old)}};
    }

    Call& call;
    const Sheet relic;
    const std::string member;
    const RuneRules::Socket socket;
};

RuneRules::Stock stockOf(Call& call) {
    RuneRules::Stock stock;
    for (const auto& [itemId, amount] : partOf(call, "bag").entries())
        if (RuneRules::KindOf(tables(), tableIdOf(itemId)) != 0) stock[tableIdOf(itemId)] += valueAs<int>(amount);
    return stock;
}

Value fit(Call& call) {
    const Slot slot(call, call.integer("RelicID"), call.integer("SlotID"));
    const int runeId = call.integer("ItemID"), kind = RuneRules::KindOf(tables(), runeId);
    if (!slot.isOpen() || kind == 0 || kind != slot.socket.kind) refuse(notAllowed);
    return slot.put(runeId);
}

Value takeOut(Call& call) {
    const Slot slot(call, call.integer("RuneID"), call.integer("SlotID"));
    if (slot.rune() == 0) refuse(notAllowed);
    return slot.put(0);
}

Value fillSlots(Call& call) {
    for (int index = 0; index < slotCount; ++index) {
        const Slot slot(call, call.integer("RelicID"), index);
        const int better = RuneRules::BetterRune(tables(), stockOf(call), slot.socket.kind, slot.rune());
        if (slot.isOpen() && better != 0) slot.put(better);
    }
    return ValueMap{{"result", true}};
}

Value combine(Call& call) {
    requireOpen(call, "Rune");
    const RuneRules::Recipe recipe = RuneRules::Recipe::For(tables(), call.integer("RuneID"));
    if (recipe.targetID == 0 || recipe.targetID != call.integer("SlotID")) refuse(notAllowed);
    take(call, call.integer("RuneID"), recipe.copies);
    give(call, recipe.targetID, 1);
    reportProgress(call, QuestType::rune, 0);
    return ValueMap{{"result", true}, {"ItemID", concat(recipe.targetID)}};
}

Value combineAll(Call& call) {
    requireOpen(call, "Rune");
    RuneRules::Stock stock = stockOf(call);
    const int made = RuneRules::CombineAll(tables(), stock);
    for (const auto& [id, amount] : stock) {
        const std::int64_t change = amount - amountOf(call, id);
        if (change < 0) take(call, id, -change);
        if (change > 0) addToBag(call, concat(id), change);
    }
    reportProgress(call, QuestType::rune, 0, made);
    return ValueMap{{"result", true}, {"questcount", made}};
}

/// Dust, and the relics and runes of the two lowest ranks.
void stockVeteran(Call& call) {
    constexpr int dust = 20'000, relicsEach = 1, runesEach = 7;
    changeBalance(call, EMoney::eDust, std::max<std::int64_t>(dust - balance(call, EMoney::eDust), 0));
    for (const int id : tables().mItemTable.GetIDList()) {
        const ItemType type = itemRow(id).Get("Item_Type", ItemType::None);
        if ((type != ItemType::Relic && type != ItemType::Rune) || itemRow(id).Get("Item_Rank", 1) > 2) continue;
        stockUp(call, concat(id), type == ItemType::Relic ? relicsEach : runesEach);
    }
}

std::int64_t levelsOfFittedRunes(const Call&, const PlayerView& player) {
    std::int64_t levels = 0;
    if (const Value& relics = player.ledger["relics"]; relics.isMap())
        for (const auto& [position, relic] : relics.map())
            for (int slot = 1; slot <= slotCount; ++slot)
                levels += RuneRules::LevelOf(relic[concat("slot", slot)].toInteger().value_or(0));
    return levels;
}

const BoardScore boardScore{"rune", levelsOfFittedRunes};
const VeteranShare veteranShare{stockVeteran};

const Routes routes{
    {"relic/runeswitch", fit},      {"relic/runeunequip", takeOut},       {"relic/runeequipall", fillSlots},
    {"relic/runecombine", combine}, {"relic/runecombineall", combineAll},
};

} // namespace

} // namespace server::runes

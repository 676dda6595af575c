#include "game/data/DataTypes.h"
#include "game/rules/Enhancing.h"
#include "game/rules/ItemId.h"
#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Piece.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Veteran.h"

namespace server::workshop {

namespace {

constexpr int expPerTicket = 5;
constexpr int findChancePercent = 50;

/// The attempts of one request on one piece.
class Anvil {
public:
    explicit Anvil(Call& call)
        : call(call), piece{call.text("itemid"), call.integer("id"), call.integer("index")}, now(ItemId::Of(piece.id)) {
        requireOpen(call, "Enchance");
        if (!piece.isThere(call) || !canRise()) refuse(notAllowed);
    }

    EnhanceStep step() const { return EnhanceStep::From(tables(), now.enhanceLevel); }

    /// Stops early when something runs out, and never takes more tickets than the client has shown for the batch.
    void attempt(int count) {
        int ticketsShown = ticketsWanted() * count;
        while (progress.size() < count && canRise() && (ticketsShown -= ticketsWanted()) >= 0 && attemptOnce()) {}
        if (progress.empty()) refuseWith({{"errorcode", 1}});
    }

    void attemptAsMaster() {
        if (vipService(call, "MasterEnchance") == 0) refuse(notAllowed);
        const bool hasTicket = amountOf(call, step().masterTicketID) > 0;
        const int gems = hasTicket ? 0 : step().MasterGems(now.enhanceExp);
        if (amountOf(call, ItemIds::gem) < gems) refuseWith({{"errorcode", 1}});
        take(call, step().masterTicketID, hasTicket ? 1 : 0);
        take(call, ItemIds::gem, gems);
        record(true, {{"gem", gems}}, false);
    }

    /// Books the piece as it has become, and answers the reply.
    Value finish() {
        piece.become(call, now.ToText());
        if (piece.heroId != 0) {
            heroOf(call, piece.heroId).list("partsLevel")[piece.slot] = now.enhanceLevel;
            heroOf(call, piece.heroId).list("equipmentExp")[piece.slot] = now.enhanceExp;
        }
        reportUse(call, QuestSystem::Enchance, progress.size());
        return withGems(call, {{"coin", balance(call, EMoney::eCoin)},
                               {"ticket", amountOf(call, setting("EnchanceTicket"))},
                               {"progress", progress},
                               {"level", now.enhanceLevel},
                               {"exp", now.enhanceExp},
                               {"newItemID", now.ToText()}});
    }

private:
    bool canRise() const {
        return now.enhanceLevel < playerLevel(call) && tables().mEnchance.Row(now.enhanceLevel + 1);
    }

    int ticketsWanted() const {
        return call.text("ticket") == "1" && step().HasRoomInBar(now.enhanceExp) ? step().tickets : 0;
    }

    int hammerBonusPercent(int hammerId) const {
        if (hammerId == 0) return 0;
        for (const char* name : hammerSettings)
            if (settingEntry(name, 0) == hammerId) return settingEntry(name, 1);
        refuse(notAllowed);
    }

    /// False, and nothing done, when it can't be paid.
    bool attemptOnce() {
        const EnhanceStep row = step();
        const int hammerId = call.integer("hammerID"), ticketId = setting("EnchanceTicket"), wanted = ticketsWanted();
        const int tickets = static_cast<int>(std::min<std::int64_t>(wanted, amountOf(call, ticketId)));
        const int gems = (wanted - tickets) * setting("EnchanceTicketGem");
        if (tickets < wanted && call.text("gem") != "1") return false;

        const std::pair<int, int> price[]{
            {ItemIds::coin, row.coins}, {ticketId, tickets}, {ItemIds::gem, gems}, {hammerId, hammerId != 0}};
        for (const auto& [itemId, amount] : price)
            if (amountOf(call, itemId) < amount) return false;
        for (const auto& [itemId, amount] : price) take(call, itemId, amount);

        const bool isBarFull = row.fullExp > 0 && !row.HasRoomInBar(now.enhanceExp);
        const int shownChance = row.chancePerTenThousand + 100 * hammerBonusPercent(hammerId);
        const int chance = withBonus(call, ActivityRules::enhanceLuckBonuses, shownChance);
        now.enhanceExp = std::min(now.enhanceExp + wanted * expPerTicket, row.fullExp);
        record(isBarFull || Random::shared().range(0, 10'000) < chance,
               {{"coin", row.coins}, {"gem", gems}, {"ticket", tickets}}, isBarFull);
        return true;
    }

    void record(bool isSuccess, const ValueMap& cost, bool wasBarFull) {
        if (isSuccess) {
            ++now.enhanceLevel;
            now.enhanceExp = 0;
        } else {
            reportUse(call, QuestSystem::EnchanceFail);
        }
        progress.add(ValueMap{{"addLevel", isSuccess ? 1 : 0},
                              {"level", now.enhanceLevel},
                              {"exp", now.enhanceExp},
                              {"cost", cost},
                              {"fullpoint", wasBarFull}});
    }

    Call& call;
    const Piece piece;
    ItemId now;
    ValueList progress;
};

Value enhance(Call& call) {
    Anvil anvil(call);
    anvil.attempt(1);
    return anvil.finish();
}

Value enhanceFast(Call& call) {
    Anvil anvil(call);
    anvil.attempt(std::max(anvil.step().batchSize, 1));
    return anvil.finish();
}

Value enhanceAsMaster(Call& call) {
    Anvil anvil(call);
    anvil.attemptAsMaster();
    return anvil.finish();
}

/// Every other full furnace leaves an enhancing ticket in the ashes.
Value melt(Call& call) {
    constexpr int furnaceCells = 6;
    requireOpen(call, "Melting");
    std::int64_t pieces = 0;
    const Value items = call.json("items");
    for (const auto& [itemId, amount] : items.map()) {
        const int count = valueAs<int>(amount), embers = itemRow(itemId).Get("Item_MeltingMoney", 0);
        if (count < 1 || embers == 0 || ItemId::Of(itemId).lock != 0) refuse(notAllowed);
        take(call, itemId, count);
        changeBalance(call, EMoney::eMelting, std::int64_t{embers} * count);
        pieces += count;
    }
    if (pieces != furnaceCells) refuse(notAllowed);

    ValueMap reply{{"meltingMoney", balance(call, EMoney::eMelting)}};
    if (Random::shared().range(0, 100) < findChancePercent) {
        give(call, setting("EnchanceTicket"), 1);
        reply["itemID"] = settingText("EnchanceTicket");
    }
    return reply;
}

/// A box of each kind, and every piece: twice the white ones, and with the materials for a rank-up those that have one.
void stockVeteran(Call& call) {
    for (const int tableId : tables().mItemTable.GetIDList()) {
        const TableRow row = itemRow(tableId);
        const ItemType type = row.Get("Item_Type", ItemType::None);
        const int rank = row.Get("Item_Rank", 1);
        const bool isPiece = type == ItemType::NewEquip;
        if (!isPiece && type != ItemType::TreasureBox && type != ItemType::SelfChooseTreasureBox) continue;
        const std::string id = isPiece ? ItemId{.tableID = tableId, .rank = rank}.ToText() : concat(tableId);
        const int wanted = !isPiece ? 5 : rank == 1 ? 2 : 1 + row.Get("Item_RankUpItemAmount", 0);
        stockUp(call, id, wanted);
    }
}

const VeteranShare veteranShare{stockVeteran};

const Routes routes{
    {"hero/enchance", enhance},
    {"hero/fastenchance", enhanceFast},
    {"hero/masterenchance", enhanceAsMaster},
    {"item/meltingitem", melt},
};

} // namespace

} // namespace server::workshop

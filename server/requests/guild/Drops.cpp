#include "game/rules/GuildRules.h"
#include "game/rules/ItemId.h"
#include "server/requests/guild/GuildRequests.h"

// A guild keeps under "drops", by item id, how many wait to be handed out and who queues for them. Its "itemLog" tells
// who has got what.
namespace server::guild {

namespace {

constexpr std::string_view noQueue = "0";
enum AssignType { byQueue = 1, byMember = 2 };

Sheet dropOf(const Guild& guild, std::string_view itemId) { return guild.part("drops").section(itemId); }
ValueList& queueOf(const Guild& guild, std::string_view itemId) { return dropOf(guild, itemId).list("queue"); }

ValueMap dropRecord(const Guild& guild, std::string_view itemId) {
    ValueList behind = queueOf(guild, itemId);
    const Value head = behind.empty() ? Value(0) : behind.removeAt(0);
    return {{"ItemID", itemId},
            {"Count", dropOf(guild, itemId).number("stock")},
            {"FirstLine", head},
            {"Line", toJson(behind)}};
}

/// The request's item, which must be the drop of some instance.
std::string askedDrop(const Call& call) {
    const std::string itemId = call.text("itemID");
    const auto dropsIt = [&](int levelId) { return GuildRules::DropsOf(tables(), levelId).contains(itemId); };
    if (!tables().mGuildLevelTable.GetIDList().findIf(dropsIt)) refuse(notAllowed);
    return itemId;
}

bool hasHadEnough(Call& member, const Guild& guild) {
    return todayOf(member).number("guildGiftCount") >= guild.record.number("GiftCount");
}

void handOut(const Guild& guild, const std::string& itemId, Call& receiver, AssignType type,
             const std::string& assigner) {
    constexpr int logLength = 50;
    std::string fullId = itemId;
    fullId.resize(ItemId::fullLength, '0');
    dropOf(guild, itemId).add("stock", -1);
    queueOf(guild, itemId).remove(Value(receiver.accountId()));
    todayOf(receiver).add("guildGiftCount", 1);
    mailTo(receiver, receiver.accountId(), "drop", {{fullId, 1}});

    ValueList& log = guild.document.list("itemLog");
    log.insert(0, ValueMap{{"AssignTime", receiver.now()},
                           {"ItemID", itemId},
                           {"AccountID", PlayerView(receiver, receiver.accountId()).name()},
                           {"AssignType", type},
                           {"Assigner", assigner}});
    log.resize(std::min(log.size(), logLength));
}

Value listLevelsDrops(Call& call) {
    const Guild guild = guildOf(call);
    ValueList records;
    for (const std::string& itemId : GuildRules::DropsOf(tables(), call.integer("levelID")))
        if (guild.part("drops").has(itemId)) records.add(dropRecord(guild, itemId));
    const Value own = ValueList{queuedItemOf(guild, call.accountId()), todayOf(call).number("guildGiftCount")};
    return okList(records, own);
}

void enqueue(Call& call, const Guild& guild, const std::string& itemId) {
    if (hasHadEnough(call, guild)) refuseState("Max Count");
    queueOf(guild, itemId).add(call.accountId());
}

Value jumpQueue(Call& call, const Guild& guild, const std::string& itemId) {
    ValueList& queue = queueOf(guild, itemId);
    const int ahead = queue.indexOf(Value(call.accountId())), price = setting("GuildCutLinePay") * ahead;
    if (ahead < 0) refuseState("Already Cancel");
    if (ahead == 0) refuseState("Already First");
    if (amountOf(call, ItemIds::coin) < price) refuseState("No Money");
    take(call, ItemIds::coin, price);
    queue.insert(0, queue.removeAt(ahead));
    return okList(dropRecord(guild, itemId), ValueMap{{"Coin", amountOf(call, ItemIds::coin)}});
}

Value joinQueue(Call& call) {
    const Guild guild = guildOf(call);
    const std::string itemId = askedDrop(call);
    if (call.integer("cutLine") != 0) return jumpQueue(call, guild, itemId);
    if (queuedItemOf(guild, call.accountId()) != noQueue) refuseState("Max Line");
    enqueue(call, guild, itemId);
    return okList(dropRecord(guild, itemId));
}

Value cancelQueueing(Call& call) {
    const Guild guild = guildOf(call);
    const std::string itemId = askedDrop(call);
    if (!queueOf(guild, itemId).remove(Value(call.accountId()))) refuseState("Already Cancel");
    return okList(dropRecord(guild, itemId));
}

Value changeQueue(Call& call) {
    const Guild guild = guildOf(call);
    const std::string itemId = askedDrop(call), left = queuedItemOf(guild, call.accountId());
    leaveQueue(guild, call.accountId());
    enqueue(call, guild, itemId);
    return okList(left == noQueue ? ValueMap() : dropRecord(guild, left), dropRecord(guild, itemId));
}

Guild guildToAssignIn(Call& call) {
    const Guild guild = guildAs(call, GuildPost::officer, "Power Error");
    if (todayOf(call).number("guildGiftAssign") != 0) refuseState("Max Count");
    return guild;
}

Value listWaitingDrops(Call& call) {
    const Guild guild = guildToAssignIn(call);
    ValueList drops, points;
    for (const std::string& itemId : guild.part("drops").entries().keys())
        if (dropOf(guild, itemId).number("stock") > 0) drops.add(dropRecord(guild, itemId));
    for (const auto& [levelId, instance] : guild.part("instances").entries())
        for (const auto& [id, fighter] : Sheet(instance).section("fighters").entries())
            points.add(ValueMap{{"AccountID", Value(id).integer()},
                                {"LevelID", valueAs<int>(levelId)},
                                {"InstancePoint", Sheet(fighter).number("total")}});
    return okList(drops, points);
}

Value assign(Call& call) {
    const Guild guild = guildToAssignIn(call);
    const std::string itemId = askedDrop(call);
    if (!guild.hasMember(call.wideInteger("accountID"))) refuseState("Not In");
    if (dropOf(guild, itemId).number("stock") < 1) refuseState("Not Have");
    Call receiver = callAs(call, call.wideInteger("accountID"));
    if (hasHadEnough(receiver, guild)) refuseState("Member Full");
    todayOf(call)["guildGiftAssign"] = 1;
    handOut(guild, itemId, receiver, byMember, PlayerView(call, call.accountId()).name());
    return okList();
}

/// As if the guild had won a few fights: the player has got one of the drops, and the others wait.
Value orderLoot(Call& call) {
    constexpr int fightsWon = 5;
    const Guild guild = guildOf(call);
    const int levelId = tables().mGuildLevelTable.GetIDList().front();
    for (int i = 1; i < fightsWon; ++i) stockDrop(guild, levelId);
    handOut(guild, stockDrop(guild, levelId), call, byQueue, "");
    return {};
}

const Routes dropRoutes{
    {"guild/getlevelgift", listLevelsDrops},
    {"guild/joinitemline", joinQueue},
    {"guild/cancelitemline", cancelQueueing},
    {"guild/cancelandapply", changeQueue},
    {"guild/getdropitemlist", listWaitingDrops},
    {"guild/assignItem", assign},
    {"guild/getguilditemlog", [](Call& call) -> Value { return okList(guildOf(call).document.list("itemLog")); }},
};
const Orders dropOrders{{"loot", orderLoot}};

} // namespace

std::string stockDrop(const Guild& guild, int levelId) {
    const List<std::string> drops = GuildRules::DropsOf(tables(), levelId);
    const std::string itemId = Random::shared().pick(drops);
    dropOf(guild, itemId).add("stock", 1);
    return itemId;
}

std::string queuedItemOf(const Guild& guild, std::int64_t accountId) {
    for (const std::string& itemId : guild.part("drops").entries().keys())
        if (queueOf(guild, itemId).contains(Value(accountId))) return itemId;
    return std::string(noQueue);
}

void leaveQueue(const Guild& guild, std::int64_t accountId) {
    if (const std::string itemId = queuedItemOf(guild, accountId); itemId != noQueue)
        queueOf(guild, itemId).remove(Value(accountId));
}

void serveQueues(const Call& call, const Guild& guild) {
    for (const std::string& itemId : guild.part("drops").entries().keys())
        for (const Value& id : ValueList(queueOf(guild, itemId))) {
            Call member = callAs(call, id.integer());
            if (dropOf(guild, itemId).number("stock") > 0 && !hasHadEnough(member, guild))
                handOut(guild, itemId, member, byQueue, "");
        }
}

} // namespace server::guild

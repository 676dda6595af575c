#include "game/rules/GuildRules.h"
#include "server/requests/guild/GuildRequests.h"

// Respect and souls.
namespace server::guild {

namespace {

enum RespectKind { freeRespect, coinRespect, gemRespect };

Value payRespect(Call& call) {
    const Guild guild = guildOf(call, Form::object);
    const std::int64_t id = call.wideInteger("accountid"), paidToday = todayOf(call).number("respect");
    const int kind = call.integer("type");
    if (!guild.hasMember(id)) refuseState("Not In", Form::object);
    if (kind < freeRespect || kind > gemRespect || id == call.accountId() ||
        PlayerView(call, id).level() < playerLevel(call) || (kind == gemRespect && vipService(call, "Respect") == 0))
        refuse(notAllowed);
    expectPurchase(call.integer("count"), paidToday + 1);
    if (paidToday >= vipService(call, "WorkShipCount")) refuse(noPlaysLeft);
    const int gain = setting(GuildRules::respectStamina[kind]);
    if (resourceOf(call, Resource::stamina).amount + gain > setting("MaxStamina")) refuse(staminaFull);

    if (kind != freeRespect)
        take(call, kind == gemRespect ? ItemIds::gem : ItemIds::coin, setting(GuildRules::respectPrice[kind]));
    todayOf(call).add("respect", 1);
    creditRespect(guild, id, kind);
    changeResource(call, Resource::stamina, gain);
    return withResource(call, Resource::stamina, {"Stamina", "Staminatimer"}, ok(withGems(call)));
}

Value checkRespect(Call& call) {
    return ok({{"Gain", guildOf(call, Form::object).member(call.accountId()).number("tribute")}});
}

Value collectRespect(Call& call) {
    const Value reply = checkRespect(call);
    guildOf(call).member(call.accountId()).erase("tribute");
    give(call, ItemIds::coin, reply["Gain"].integer());
    return reply;
}

ValueList openRequests(const Call& call, const Guild& guild) {
    ValueList requests = soulRequests(call, guild).entries().values();
    requests.removeIf([](const Value& request) { return request["GiveAccountName"] != ""; });
    return requests;
}

/// 0 for an item that is no soul.
int heroOfSoul(int itemId) {
    auto& heroes = tables().mHeroTable;
    const List<int> ids = heroes.GetIDList();
    const int* hero = ids.findIf([&](int id) { return heroes.GetValue(id, "HeroDataSoulItemID", 0) == itemId; });
    return hero ? mainHeroOf(*hero) : 0;
}

/// Those in the bag, and those that the hero's stars have taken.
std::int64_t soulsOf(Call& call, int heroId, int soulId) {
    std::int64_t souls = amountOf(call, soulId);
    const std::int64_t stars = ownsHero(call, heroId) ? heroOf(call, heroId).number("star") : 0;
    for (int star = 0; star < stars; ++star) souls += settingEntry("StarUpCost", star);
    return souls;
}

Value askForSoul(Call& call) {
    const Guild guild = guildOf(call);
    const int itemId = call.integer("chipitem"), heroId = heroOfSoul(itemId);
    if (heroId == 0 || soulsOf(call, heroId, itemId) >= setting("GuildBegLimit")) refuse(notAllowed);
    if (partOf(call, "guild").number("nextSoulRequest") > call.now()) refuseState("Time Limit");
    if (amountOf(call, ItemIds::gem) < setting("GuildBegCost")) refuseState("No Gem");
    take(call, ItemIds::gem, setting("GuildBegCost"));
    partOf(call, "guild")["nextSoulRequest"] = call.now() + setting("GuildChipLimitTime");
    postSoulRequest(call, guild, itemId);
    return okListWith(withGems(call), openRequests(call, guild));
}

Value giveSoul(Call& call) {
    constexpr int guildMarks = 6, marksForASoul = 50;
    const Guild guild = guildOf(call);
    const std::int64_t askerId = call.wideInteger("account");
    const int itemId = call.integer("chipitem");
    const Value request = soulRequests(call, guild).get(concat(askerId));
    if (todayOf(call).number("GuildChipGiveCount") >= vipService(call, "GuildContributionCount"))
        refuseState("Count Error");
    if (askerId == call.accountId() || request["Gift"] != itemId) refuseState("Opp Error");
    if (request["GiveAccountName"] != "") refuseState("Already Have");
    if (amountOf(call, itemId) < 1) refuseState("Not Have");

    take(call, itemId, 1);
    todayOf(call).add("GuildChipGiveCount", 1);
    serveSoulRequest(call, guild, askerId);
    give(call, guildMarks, marksForASoul);
    const Value reward = ValueMap{{"AttachmentID", concat(guildMarks)}, {"Amount", marksForASoul}};
    return okList(ValueList{reward});
}

const Routes favourRoutes{
    {"guild/respectuse", payRespect},
    {"guild/checkrespect", checkRespect},
    {"guild/gainrespect", collectRespect},
    {"guild/getchiplist",
     [](Call& call) -> Value { return okList(openRequests(call, guildOf(call)), setting("GuildBegCost")); }},
    {"guild/getchipcost", [](Call&) -> Value { return ValueMap{{"Cost", setting("GuildBegCost")}}; }},
    {"guild/setchip", askForSoul},
    {"guild/givechip", giveSoul},
};

} // namespace

void creditRespect(const Guild& guild, std::int64_t accountId, int kind) {
    constexpr int coinsByKind[] = {1000, 3000, 10000};
    guild.member(accountId).add("tribute", coinsByKind[kind]);
}

Sheet soulRequests(const Call& call, const Guild& guild) {
    const Sheet requests = guild.part("souls");
    for (const std::string& id : requests.entries().keys()) {
        call.limitWait(requests.section(id), "BegTime", 0);
        if (call.now() - requests.section(id).number("BegTime") > setting("GuildChipLimitTime")) requests.erase(id);
    }
    return requests;
}

void postSoulRequest(const Call& asker, const Guild& guild, int itemId) {
    guild.part("souls")[concat(asker.accountId())] =
        ValueMap{{"AccountID", asker.accountId()}, {"Gift", itemId}, {"BegTime", asker.now()}, {"GiveAccountName", ""}};
}

void serveSoulRequest(const Call& giver, const Guild& guild, std::int64_t askerId) {
    const Sheet request = guild.part("souls").section(concat(askerId));
    request["GiveAccountName"] = PlayerView(giver, giver.accountId()).name();
    mailTo(giver, askerId, "soul", {{request.text("Gift"), 1}});
}

} // namespace server::guild

#include "game/rules/LevelRules.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Tables.h"

namespace server {

namespace {

constexpr int firstHero = 10101;
constexpr int firstLevel = 100101;
constexpr int firstCoins = 5000;
constexpr int firstGems = 100;

const char* nameOf(Resource resource) {
    constexpr const char* names[] = {"stamina", "bossStamina", "warStamina", "skillPoints", "freeStamina"};
    return names[static_cast<int>(resource)];
}

void store(Call& call, Resource resource, Recovering state) {
    partOf(call, "resources")[nameOf(resource)] =
        ValueMap{{"amount", state.amount}, {"next", truncateToInt64(state.nextPointTime)}};
}

/// By their place in `Resource`.
constexpr ResourceMembers inProfile[] = {{"stamina", "staminaTime"},
                                         {"boss_stamina", "boss_stamina_time"},
                                         {"nationalWars_stamina", "nationalWars_stamina_time"},
                                         {"skillPoint", "skillPointTime"},
                                         {"freeStamina", "freeStaminaTime"}};

/// What some replies call the stamina instead. The last is the one that leaves out what the "reward" holds.
constexpr ResourceMembers staminaElsewhere[] = {{"stamina", "staminatimer"},
                                                {"stamina", "staminatime"},
                                                {"Stamina", "Staminatimer"},
                                                {"newStamina", "staminaTimer"}};

std::int64_t staminaAmong(const ValueList& attachments) {
    for (const Value& entry : attachments)
        if (entry["AttachmentID"] == concat(ItemIds::stamina)) return entry["Amount"].integer();
    return 0;
}

} // namespace

void createPlayer(Call& call) {
    call.ledger()["profile"] = ValueMap{
        {"name", ""}, {"createTime", call.now()}, {"level", 1}, {"teamPowerLevel", 1}, {"IconHero", concat(firstHero)}};
    for (const Resource resource :
         {Resource::stamina, Resource::bossStamina, Resource::warStamina, Resource::skillPoints})
        store(call, resource, {.amount = ruleOf(call, resource).maximum});
    store(call, Resource::freeStamina, {0, static_cast<double>(call.now() + setting("FreeStaminaRecoveryTime"))});
    give(call, ItemIds::coin, firstCoins);
    give(call, ItemIds::gem, firstGems);
    addHero(call, firstHero);
    partOf(call, "teams")[tables().mLevelTable.GetValue(firstLevel, "Team", "")] = ValueList{firstHero, 0, 0};
}

Sheet partOf(Call& call, std::string_view name) {
    if (!call.ledger().has("profile")) refuse(noPlayer);
    return call.ledger().section(name);
}

Sheet todayOf(Call& call, std::string_view topic) {
    const Sheet today = partOf(call, "today");
    if (today.number("day") != call.today())
        today.entries() = {{"day", call.today()}, {"counters", ValueMap{{"EndlessCount", 1}}}};
    return today.section(topic);
}

void expectPurchase(int number, std::int64_t due) {
    if (number != due) refuse(number > due ? newDay : notAllowed);
}

int playerLevel(Call& call) { return profileOf(call).number("level"); }

int vipLevel(Call& call) { return VipLevelOf(tables().mVIPTable, profileOf(call).number("accumulatedVipExp")); }

int vipService(Call& call, std::string_view label) { return tables().mVIPTable.GetValue(vipLevel(call), label, 0); }

Recovering::Rule ruleOf(Call& call, Resource resource) {
    switch (resource) {
    case Resource::stamina:
        return {tables().mUserLevelTable.GetValue(playerLevel(call), "MaxStamina", 0), setting("StaminaRecoveryTime")};
    case Resource::bossStamina: return {setting("MaxWorldBossStamina"), setting("BossStaminaRecoveryTime")};
    case Resource::warStamina: return {setting("MaxNationalWarsStamina"), setting("NationalWarsStaminaRecoveryTime")};
    case Resource::skillPoints: return {vipService(call, "SkillPointLimit"), vipService(call, "SkillRecoveryTime")};
    case Resource::freeStamina: return {setting("MaxFreeStamina"), setting("FreeStaminaRecoveryTime")};
    }
    throw Fault("There is no such resource.");
}

Recovering resourceOf(Call& call, Resource resource) {
    const Sheet stored = partOf(call, "resources").section(nameOf(resource));
    const Recovering::Rule rule = ruleOf(call, resource);
    call.limitWait(stored, "next", rule.periodSeconds);
    Recovering state{truncateToInt(stored.number("amount")), static_cast<double>(stored.number("next"))};
    state.Add(0, rule, call.now());
    return state;
}

Recovering changeResource(Call& call, Resource resource, std::int64_t change) {
    Recovering state = resourceOf(call, resource);
    if (state.amount + change < 0) refuse(notAllowed);
    if (resource == Resource::stamina)
        change = std::min<std::int64_t>(change, std::max(0, setting("MaxStamina") - state.amount));
    state.Add(change, ruleOf(call, resource), call.now());
    store(call, resource, state);
    if (resource == Resource::stamina && change < 0) reportUse(call, QuestSystem::UseStamina, truncateToInt(-change));
    return state;
}

void giveWholeStamina(Call& call, int gain) {
    if (resourceOf(call, Resource::stamina).amount + gain > setting("MaxStamina")) refuse(staminaFull);
    changeResource(call, Resource::stamina, gain);
}

ValueMap withResource(Call& call, Resource resource, ValueMap reply) {
    return withResource(call, resource, inProfile[static_cast<int>(resource)], std::move(reply));
}

Value withPresentResources(Call& call, Value reply) {
    using enum Resource;
    const auto update = [&](Resource resource, ResourceMembers names) {
        if (!reply[names.amount].isNone() && !reply[names.timer].isNone())
            reply = withResource(call, resource, names, reply.map());
    };
    for (const Resource resource : {stamina, bossStamina, warStamina, skillPoints, freeStamina})
        update(resource, inProfile[static_cast<int>(resource)]);
    for (const ResourceMembers& names : staminaElsewhere) update(stamina, names);
    if (!reply["newStamina"].isNone())
        reply.map()["newStamina"] = reply["newStamina"].integer() - staminaAmong(reply["reward"].list());
    return reply;
}

ValueMap withResource(Call& call, Resource resource, ResourceMembers names, ValueMap reply) {
    const Recovering state = resourceOf(call, resource);
    reply[names.amount] = state.amount;
    reply[names.timer] = state.SecondsToNextPoint(call.now());
    return reply;
}

} // namespace server

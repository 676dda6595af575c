#include "game/rules/TrialRules.h"
#include "server/Calendar.h"
#include "server/Inhabitants.h"
#include "server/Leaderboards.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Mailbox.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Trials.h"
#include "server/requests/trials/Standings.h"

// The boss is the shared topic "worldBoss". Each game day is a stage: the boss comes at its start and leaves an hour
// before its end. When it falls it is back ten minutes later, stronger, for a new round. A round's damage is ranked,
// and paid by mail when the round ends either way. Nothing runs between requests: each first catches up with the clock.
// The inhabitants wear it down hour by hour, so that a lone player sees it fall; the last tenth they leave alone.
namespace server::boss {

namespace {

enum State { live, reviving, waitingForNextStage, escaped };
enum Outcome { counted, roundHasEnded, stageHasEnded };

constexpr int bossId = 1, absenceSeconds = 3600, revivalSeconds = 600, noBossStamina = 1043;

std::int64_t stageEnd(const Call& call) { return startOfDay(call.today() + 1); }
std::int64_t escapeTime(const Call& call) { return stageEnd(call) - absenceSeconds; }

std::int64_t fullHealth(const Sheet& boss) {
    return TrialRules::FullBossHP(tables(), bossId, static_cast<int>(boss.number("defeats")));
}

void wound(const Sheet& boss, std::int64_t accountId, std::int64_t damage) {
    const std::string account = concat(accountId);
    boss.add("hp", -damage);
    boss.section("damage").add(account, damage);
    boss.section("best")[account] = std::max(boss.section("best").number(account), damage);
}

void letInhabitantsFight(const Call& call, const Sheet& boss) {
    constexpr int hour = 3600, damagePerLevel = 40;
    while (boss.number("struckAt") + hour <= std::min(call.now(), escapeTime(call))) {
        boss.add("struckAt", hour);
        for (const std::int64_t id : inhabitantIds(call)) {
            const int damage = PlayerView(call, id).level() * damagePerLevel;
            if (boss.number("hp") - damage >= fullHealth(boss) / 10) wound(boss, id, damage);
        }
    }
}

void beginRound(const Sheet& boss, std::int64_t time) {
    boss.add("round", 1);
    boss["state"] = +live;
    boss["hp"] = fullHealth(boss);
    boss["struckAt"] = time;
    for (const char* forgotten : {"damage", "best", "killer"}) boss.erase(forgotten);
}

void endRound(const Call& call, const Sheet& boss, State next) {
    boss["state"] = +next;
    standings::payPlayers(call, boss.section("damage"), {tables().mBossPlayerReward, "Reward", "bossDamage"});
    standings::payGuilds(call, boss.section("damage"), {tables().mBossGuildReward, "Reward", "bossGuild"});
}

Sheet currentBoss(const Call& call) {
    const Sheet boss = call.shared("worldBoss");
    if (boss.number("stage") != call.today()) {
        if (!boss.empty() && boss.number("state") == live) endRound(call, boss, escaped);
        boss.entries() = {{"stage", call.today()}};
        beginRound(boss, startOfDay(call.today()));
    }
    if (boss.number("state") == reviving && call.now() >= boss.number("revivalTime"))
        beginRound(boss, boss.number("revivalTime"));
    if (boss.number("state") == live) letInhabitantsFight(call, boss);
    if (boss.number("state") == live && call.now() >= escapeTime(call)) endRound(call, boss, escaped);
    return boss;
}

std::int64_t endOfState(const Call& call, const Sheet& boss) {
    if (boss.number("state") == live) return escapeTime(call);
    return boss.number("state") == reviving ? boss.number("revivalTime") : stageEnd(call);
}

ValueMap recordOf(Call& call, const Sheet& boss) {
    const std::string account = concat(call.accountId());
    const List<standings::GuildScore> guilds = standings::ofGuilds(call, boss.section("damage"));
    const int place = standings::placeOfOwnGuild(call, guilds);
    return {{"StageID", boss.number("stage")},
            {"RoundID", boss.number("round")},
            {"BossID", bossId},
            {"Damage", boss.section("damage").number(account)},
            {"BestDamage", boss.section("best").number(account)},
            {"IsBattle", isFightingWorldBoss(call)},
            {"guild_damage", place > 0 ? guilds[place - 1].score : 0},
            {"guild_rank", place}};
}

Value describe(Call& call) {
    const Sheet boss = currentBoss(call);
    const ValueMap data{{"stage_id", boss.number("stage")},
                        {"round_id", boss.number("round")},
                        {"BossID", bossId},
                        {"Lv", boss.number("round")},
                        {"Hp", boss.number("hp")},
                        {"DefeatCount", boss.number("defeats")},
                        {"Killer", boss.text("killer")},
                        {"BossState", boss.number("state")},
                        {"Time", endOfState(call, boss) - call.now()},
                        {"stage_end_time", stageEnd(call) - call.now()}};
    return ValueMap{{"boss_data", data}, {"player_record", recordOf(call, boss)}};
}

Value enter(Call& call) {
    requireOpen(call, "WorldBoss");
    const Sheet boss = currentBoss(call);
    if (boss.number("state") != live || call.integer("stageID") != boss.number("stage")) refuse(eventIsOver);
    if (resourceOf(call, Resource::bossStamina).amount < 1) refuse(noBossStamina);
    changeResource(call, Resource::bossStamina, -1);
    call.ledger()["bossFight"] = ValueMap{{"stage", boss.number("stage")}, {"round", boss.number("round")}};
    return withResource(call, Resource::bossStamina, {{"BossHP", boss.number("hp")}});
}

Outcome outcomeOf(const Value& fight, const Sheet& boss) {
    if (fight["stage"].integer() != boss.number("stage") || boss.number("state") == escaped) return stageHasEnded;
    return fight["round"].integer() != boss.number("round") || boss.number("state") != live ? roundHasEnded : counted;
}

/// Answers the reward for the last blow.
ValueMap slay(Call& call, const Sheet& boss) {
    constexpr int lastBlow = 0;
    boss.add("defeats", 1);
    boss["killer"] = profileOf(call).text("name");
    boss["revivalTime"] = call.now() + revivalSeconds;
    endRound(call, boss, boss.number("revivalTime") < escapeTime(call) ? reviving : waitingForNextStage);
    return giveReward(call, tables().mBossPlayerReward.GetValue(lastBlow, "Reward", 0));
}

/// Also for a battle that has come too late: the player has fought it all the same.
ValueMap payForEffort(Call& call, std::int64_t damage) {
    constexpr std::int64_t damagePerCoin = 10, mostCoins = 15000;
    if (damage < damagePerCoin) return {};
    const ValueMap coins{{concat(ItemIds::coin), std::min(damage / damagePerCoin, mostCoins)}};
    giveAll(call, coins);
    return coins;
}

Value report(Call& call) {
    const Value fight = call.ledger().get("bossFight");
    if (!fight.isMap()) refuse(notAllowed);
    call.ledger().erase("bossFight");
    const Sheet boss = currentBoss(call);
    const Outcome outcome = outcomeOf(fight, boss);
    const std::int64_t dealt = call.flag("finished") ? std::max<std::int64_t>(call.wideInteger("dmg"), 0) : 0;
    const std::int64_t hpBefore = boss.number("hp"), damage = outcome == counted ? std::min(dealt, hpBefore) : 0;
    if (damage > 0) wound(boss, call.accountId(), damage);
    const bool hasSlain = damage > 0 && damage == hpBefore;

    const std::string account = concat(call.accountId());
    return withResource(call, Resource::bossStamina,
                        {{"hp_old", hpBefore},
                         {"hp_new", hpBefore - damage},
                         {"dmg", damage},
                         {"dmg_total", boss.section("damage").number(account)},
                         {"BestDamage", boss.section("best").number(account)},
                         {"KillerID", hasSlain ? call.accountId() : 0},
                         {"battle_reward", attachmentsOf(payForEffort(call, dealt))},
                         {"killer_reward", attachmentsOf(hasSlain ? slay(call, boss) : ValueMap())},
                         {"finished", call.flag("finished")},
                         {"State", +outcome}});
}

// The stamina of the boss, and that of the national wars, which is bought in the same dialog

/// Answers how many there have been today, with this one.
std::int64_t countPurchase(Call& call, std::string_view counter, std::string_view allowance) {
    const std::int64_t purchases = todayOf(call).add(counter, 1);
    if (purchases > vipService(call, allowance)) refuse(noPlaysLeft);
    return purchases;
}

Value buyBossStamina(Call& call) {
    const std::int64_t purchases = countPurchase(call, "recoveryBossStaminaCount", "BossStaminaRecoveryTime");
    const int gain = setting("BuyBossStaminaValue");
    if (resourceOf(call, Resource::bossStamina).amount + gain > setting("MaxWorldBossStamina")) refuse(staminaFull);
    take(call, ItemIds::gem, setting("BuyBossStaminaCost"));
    changeResource(call, Resource::bossStamina, gain);
    return withResource(call, Resource::bossStamina, withGems(call, {{"count", purchases}}));
}

Value buyWarStamina(Call& call) {
    const std::int64_t purchases =
        countPurchase(call, "recoveryNationalWarsStaminaCount", "NationalWarsStaminaRecoveryTime");
    if (resourceOf(call, Resource::warStamina).amount > 0) refuse(staminaFull);
    take(call, ItemIds::gem, settingEntry("BuyNationalWarsStaminaCost", purchases - 1));
    changeResource(call, Resource::warStamina, setting("MaxNationalWarsStamina"));
    return withResource(call, Resource::warStamina, withGems(call, {{"count", purchases}}));
}

const Routes routes{{"fighting/getWorldBoss", describe},
                    {"fighting/enterWorldBoss", enter},
                    {"fighting/clearWorldBoss", report},
                    {"player/buybossstamina", buyBossStamina},
                    {"player/buynationalwarsstamina", buyWarStamina}};
const DueMail dueMail{[](Call& call) {
    if (!call.shared("worldBoss").empty()) currentBoss(call);
}};
const BoardScore boardScore{"guildworldboss", [](const Call& call, const PlayerView& player) {
                                return call.shared("worldBoss").section("damage").number(concat(player.id));
                            }};

} // namespace

} // namespace server::boss

bool server::isFightingWorldBoss(Call& call) {
    const Value fight = call.ledger().get("bossFight");
    return fight.isMap() && boss::outcomeOf(fight, boss::currentBoss(call)) == boss::counted;
}

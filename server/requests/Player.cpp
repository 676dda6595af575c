#include "game/data/VersionControl.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Mailbox.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Veteran.h"
#include "server/frame/ServerState.h"
#include "server/requests/guild/GuildRequests.h"
#include "server/requests/quests/Visits.h"

namespace server::player {

namespace {

Value create(Call& call) {
    if (!call.ledger().has("profile")) welcomePlayer(call);
    visits::beginDay(call);
    return ValueMap{{"error", 0}};
}

Value currencies(Call& call) {
    ValueMap slots;
    for (int slot = 0; slot < static_cast<int>(EMoney::eCount); ++slot)
        slots[concat(slot)] = ValueMap{{"type", slot}, {"value", balance(call, static_cast<EMoney>(slot))}};
    return ValueMap{{"currencies", slots}};
}

// A battle reads its counters anew, so this says nothing of the day that the rest of the client's data is of.
Value getPlayer(Call& call) {
    visits::noteVisit(call);
    ValueMap reply = profileOf(call).entries();
    for (const auto& [counter, count] : todayOf(call).entries()) reply[counter] = count;
    using enum Resource;
    for (const Resource resource : {stamina, bossStamina, warStamina, skillPoints, freeStamina})
        reply = withResource(call, resource, std::move(reply));
    reply["accountID"] = call.accountId();
    reply["firstLogin"] = todayOf(call, "signIn").number("FirstLogin");
    reply["currencies"] = currencies(call);
    reply["oldGuildID"] = partOf(call, "guild").number("oldId");
    if (const std::optional<Guild> guild = Guild::ofPlayer(call, call.accountId()))
        reply["guildGift"] = guild::queuedItemOf(*guild, call.accountId());
    return reply;
}

Value checkDay(Call& call) {
    const bool isNewDay = call.ledger().has("profile") && call.ledger().number("dayOfClient") != call.today();
    if (isNewDay) visits::beginDay(call);
    return isNewDay;
}

bool isTaken(Call& call, const std::string& name) {
    return std::ranges::any_of(call.allAccountIds(), [&](std::int64_t account) {
        return account != call.accountId() && call.readLedger(account)["profile"]["name"] == name;
    });
}

Value rename(Call& call) {
    enum { tooPoor = 2, banned, tooLong, taken };
    const Sheet profile = profileOf(call);
    const std::string name = call.text("name");
    const int price = profile.number("reNameCount") == 0 ? 0 : std::max(0, setting("ReNameCost"));
    if (isBannedName(name)) refuseWith({{"errorcode", banned}});
    if (unitCount(name) > (setting("ReNameLong") > 0 ? setting("ReNameLong") : 16))
        refuseWith({{"errorcode", tooLong}});
    if (isTaken(call, name)) refuseWith({{"errorcode", taken}});
    if (amountOf(call, ItemIds::gem) < price) refuseWith({{"errorcode", tooPoor}});

    take(call, ItemIds::gem, price);
    profile["name"] = name;
    profile.add("reNameCount", 1);
    return ValueList{0, name, balance(call, EMoney::eGem), balance(call, EMoney::eGemfree)};
}

Value saveIcon(Call& call) {
    profileOf(call)["IconHero"] = heroOf(call, call.integer("Icon")).text("heroID");
    return ValueMap();
}

Value teamPowerLevelUp(Call& call) {
    const Sheet profile = profileOf(call);
    const int level = profile.number("teamPowerLevel"), heroCount = partOf(call, "heroes").entries().size();
    int bonusRow = 0;
    for (const int count : tables().mHeroCountPowerTable.GetIDList())
        if (count <= heroCount) bonusRow = std::max(bonusRow, count);
    std::int64_t spare = tables().mHeroCountPowerTable.GetValue(bonusRow, "PowerEXP", 0);
    const PlayerView player(call, call.accountId());
    for (const Value& hero : player.heroes()) spare += player.powerOf(hero);
    for (int step = 1; step <= level; ++step) spare -= tables().mTeamPowerExp.GetValue(step, "TeamPowerExp", 0);
    if (call.integer("level") != level + 1 || !tables().mTeamPowerExp.HasKey(level) || spare < 0) refuse(notAllowed);
    return ValueMap{{"level", profile.add("teamPowerLevel", 1)}};
}

/// The ledger keeps the last game day of each daily pack.
Value getVip(Call& call) {
    ValueMap packs;
    for (const auto& [pack, lastDay] : partOf(call, "vipPacks").entries())
        if (const std::int64_t daysLeft = lastDay.integer() - call.today() + 1; daysLeft > 0)
            packs[pack] = concat(todayOf(call, "vipPacks").number(pack), ':', daysLeft);
    return ValueMap{{"vip", toJson(packs)}};
}

Value getRuvoCards(Call& call) {
    call.replyHoldsSecret = true;
    return ValueMap{{"RuvoCard", partOf(call, "records").list("cards")},
                    {"DailyRuvoCardCount", todayOf(call, "cards").number("count")}};
}

/// The cards are make-believe, and buy nothing anywhere.
Value changeRuvoCard(Call& call) {
    constexpr int cardValue = 50;
    const Value pieces = *parseJson(settingText("RuvocardItemIDs"));
    for (const Value& piece : pieces.list()) {
        if (amountOf(call, piece.text()) < 1) refuseWith({{"errorID", "1"}});
        take(call, piece.text(), 1);
    }
    ValueList& cards = partOf(call, "records").list("cards");
    const std::string number = formatText("PRACTICE-{0}-{1:0000}", call.accountId(), cards.size() + 1),
                      code = "NO-VALUE";
    cards.insert(
        0, ValueMap{{"CardCode", number}, {"CardPassword", code}, {"CardMoney", cardValue}, {"GetTime", call.now()}});
    todayOf(call, "cards").add("count", 1);
    return ValueMap{{"errorID", "0"},
                    {"RuvoCardCode", number},
                    {"RuvoCardPassword", code},
                    {"RuvoCardMoney", cardValue},
                    {"RuvoCardTime", call.now()}};
}

Value getStageRecords(Call& call) {
    ValueMap levels;
    for (const auto& [levelId, record] : partOf(call, "stages").entries()) {
        const Sheet sent(levels[levelId] = record.deepCopy());
        for (const char* counter : {"DailyClear", "DailyRaids", "DailyReset"})
            sent[counter] = todayOf(call, "stages").get(levelId)[counter].toInteger().value_or(0);
    }
    return levels;
}

Value versionList(Call& call) {
    using enum VersionControl;
    ValueMap switches;
    for (int id = static_cast<int>(Gacha); id <= static_cast<int>(IapRecordsDialogBtn); ++id)
        switches[concat(id)] = isSwitchedOn(call, id) ? 1 : 0;
    for (const auto& [id, state] : call.shared("switches").entries()) switches[id] = state;
    return switches;
}

Value setSwitch(Call& call) {
    call.shared("switches")[concat(call.integer("id"))] = call.integer("state");
    return {};
}

Value saveLesson(Call& call) {
    const int lesson = call.integer("id");
    ValueList& finished = partOf(call, "records").list("lessons");
    if (!finished.contains(Value(lesson))) finished.add(lesson);
    return ValueMap();
}

const Routes routes{
    {"player/createplayer", create},
    {"player/getplayer", getPlayer},
    {"player/checkday", checkDay},
    {"player/rename", rename},
    {"player/saveicon", saveIcon},
    {"player/teampowerlevelup", teamPowerLevelUp},
    {"player/getVip", getVip},
    {"player/getPlayerRuvoCard", getRuvoCards},
    {"player/changeRuvoCard", changeRuvoCard},
    {"player/stagestarrecord", [](Call& call) -> Value { return partOf(call, "records").list("starBoxes"); }},
    {"player/enchancelog", [](Call& call) -> Value { return partOf(call, "records").list("enhancing"); }},
    {"player/newguidecheckpoint",
     [](Call& call) -> Value { return ValueMap{{"CheckPoint", partOf(call, "records").list("lessons")}}; }},
    {"player/savenewguide", saveLesson},
    {"fighting/getstagerecord", getStageRecords},
    {"table/versionlist", versionList},
};

const Orders orders{{"switch id state", setSwitch}};

} // namespace

} // namespace server::player

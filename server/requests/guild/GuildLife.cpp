#include "server/Inhabitants.h"
#include "server/requests/guild/GuildRequests.h"

// What the inhabitants do in a guild, so that one person alone can use all of it. Nothing runs by itself: they take a
// turn when a member's request comes and a while has passed since their last.
namespace server::guild {

namespace {

constexpr int secondsBetweenTurns = 20;
/// Inhabitants keep coming to a person's guild until it has that many members and applicants.
constexpr int smallGuild = 6;

List<std::int64_t> inhabitantsOf(const Guild& guild) {
    List<std::int64_t> ids = guild.memberIds();
    ids.removeIf([](std::int64_t id) { return !isInhabitant(id); });
    return ids;
}

void lendBestHero(Call& inhabitant) {
    lendHero(inhabitant, 0, valueAs<int>(PlayerView(inhabitant, inhabitant.accountId()).heroes().front()["heroID"]));
}

/// A leader who is an inhabitant takes everybody, and keeps the instances open.
void lead(const Call& call, const Guild& guild) {
    for (const std::string& id : guild.part("applicants").entries().keys()) {
        Call newcomer = callAs(call, Value(id).integer());
        if (!isFull(guild)) welcome(guild, newcomer);
    }
    for (const int levelId : tables().mGuildLevelTable.GetIDList()) {
        const int before = tables().mGuildLevelTable.GetValue(levelId, "PreOpenLevel", 0);
        const Value instances = guild.part("instances").value();
        const bool isUnlocked = before == 0 || instances[concat(before)]["FirstEndTime"].toInteger() > 0;
        if (isUnlocked && (instances[concat(levelId)].isNone() || isBroken(guild, levelId)))
            openInstance(call, guild, levelId);
    }
}

/// The strongest inhabitant without a guild joins or applies, as the guild's settings allow.
void knock(const Call& call, const Guild& guild) {
    const Sheet applicants = guild.part("applicants");
    const std::int64_t joinMode = guild.record.number("WhoCanJoin");
    if (joinMode > 1 || guild.memberIds().size() + applicants.entries().size() >= smallGuild) return;
    // Each comes only once, so a refusal or a dismissal stands.
    ValueList& cameBefore = guild.document.list("knocked");
    for (const std::int64_t id : inhabitantIds(call)) {
        Call visitor = callAs(call, id);
        if (cameBefore.contains(Value(id)) || Guild::ofPlayer(call, id) ||
            playerLevel(visitor) < guild.record.number("LimitLv"))
            continue;
        cameBefore.add(id);
        if (joinMode == 0) welcome(guild, visitor);
        else applicants[concat(id)] = call.now();
        return;
    }
}

/// They serve the requests of people, and keep two of their own open.
void tradeSouls(const Call& call, const Guild& guild, const List<std::int64_t>& inhabitants) {
    constexpr int ownRequests = 2;
    const Sheet requests = soulRequests(call, guild);
    int open = 0;
    for (const auto& [id, request] : requests.entries()) {
        if (request["GiveAccountName"] != "") continue;
        if (isInhabitant(Value(id).integer())) ++open;
        else serveSoulRequest(callAs(call, Random::shared().pick(inhabitants)), guild, Value(id).integer());
    }
    for (const std::int64_t id : inhabitants) {
        if (requests.has(concat(id)) || open++ >= ownRequests) continue;
        const int favourite = PlayerView(call, id).icon();
        postSoulRequest(callAs(call, id), guild, tables().mHeroTable.GetValue(favourite, "HeroDataSoulItemID", 0));
    }
}

/// Once a day each earns the guild stamina, has a hero on loan, and one of them salutes every person.
void doDaysWork(const Call& call, const Guild& guild, const List<std::int64_t>& inhabitants) {
    for (const std::int64_t id : inhabitants) {
        const Sheet member = guild.member(id);
        if (std::exchange(member["workday"], call.today()) == Value(call.today())) continue;
        const int activity = Random::shared().range(setting("GuildActivePerson") / 2, setting("GuildActivePerson"));
        member.add("Active", activity);
        member["lastSeen"] = call.now() - Random::shared().range(0, 20 * secondsPerHour);
        guild.record.add("Stamina", activity);
        Call inhabitant = callAs(call, id);
        if (!inhabitant.ledger().has("lent")) lendBestHero(inhabitant);
    }
    for (const std::int64_t id : guild.memberIds())
        if (!isInhabitant(id) && std::exchange(guild.member(id)["saluted"], call.today()) != Value(call.today()))
            creditRespect(guild, id, 1);
}

void takeTurn(const Call& call, const Guild& guild) {
    constexpr int turnsBetweenLines = 6;
    if (isInhabitant(guild.leaderId())) lead(call, guild);
    else knock(call, guild);
    const List<std::int64_t> inhabitants = inhabitantsOf(guild);
    if (inhabitants.empty()) return;
    doDaysWork(call, guild, inhabitants);
    tradeSouls(call, guild, inhabitants);
    if (guild.document.add("turns", 1) % turnsBetweenLines == 1)
        chatter(call, guild.part("chat"), "guild", Random::shared().pick(inhabitants));
}

const InhabitantShare guildShare{[](Call& inhabitant) {
    const std::optional<Guild> guild = Guild::ofPlayer(inhabitant, inhabitant.accountId());
    if (guild && guild->leaderId() == inhabitant.accountId()) takeTurn(inhabitant, *guild);
}};

} // namespace

void letInhabitantsAct(const Call& call, const Guild& guild) {
    call.limitWait(guild.document, "lastTurn", 0);
    if (call.now() - guild.document.number("lastTurn") < secondsBetweenTurns || inhabitantIds(call).empty()) return;
    guild.document["lastTurn"] = call.now();
    takeTurn(call, guild);
}

} // namespace server::guild

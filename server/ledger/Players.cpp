#include "server/Players.h"

#include "engine/core/Sorting.h"
#include "game/rules/LevelRules.h"
#include "server/HeroWorth.h"
#include "server/Ledger.h"
#include "server/Tables.h"

namespace server {

namespace {

constexpr int teamSize = 3;

Value orEmptyMap(const Value& map) { return map.isMap() ? map.deepCopy() : Value(ValueMap()); }

} // namespace

List<std::int64_t> allPlayerIds(const Call& call) {
    List<std::int64_t> ids = call.allAccountIds();
    ids.removeIf([&](std::int64_t id) { return call.readLedger(id)["profile"]["name"].text().empty(); });
    return ids;
}

List<std::int64_t> otherPlayerIds(const Call& call) {
    List<std::int64_t> ids = allPlayerIds(call);
    ids.remove(call.accountId());
    return ids;
}

bool isBannedName(const std::string& name) {
    return name.empty() || name.find_first_of(" \",") != name.npos ||
           std::ranges::any_of(tables().mBanTextName.m_mapData,
                               [&name](const auto& word) { return !word.key.empty() && containsText(name, word.key); });
}

Call callAs(const Call& call, std::int64_t accountId) { return Call(call.state, accountId, ValueMap()); }

PlayerView::PlayerView(const Call& call, std::int64_t accountId)
    : id(accountId), ledger(call.readLedger(accountId)), call(callAs(call, accountId)) {
    if (!ledger["profile"].isMap()) refuse(notAllowed);
}

int PlayerView::shownVipLevel() const {
    const Sheet profile(ledger["profile"]);
    return profile.number("HideVIP") != 0 ? 0 : VipLevelOf(tables().mVIPTable, profile.number("accumulatedVipExp"));
}

ValueList PlayerView::heroes() const {
    List<std::pair<int, Value>> rated;
    for (const Value& hero : membersOf(ledger["heroes"]))
        if (const int id = valueAs<int>(hero["heroID"]); mainHeroOf(id) == id) rated.add({powerOf(hero), hero});
    sortStably(rated, [](const auto& a, const auto& b) { return a.first > b.first; });
    ValueList sorted;
    for (const auto& [power, hero] : rated) sorted.add(hero.deepCopy());
    return sorted;
}

ValueList PlayerView::team(int teamIndex) const {
    ValueList members;
    if (const Value& saved = ledger["teams"][concat(teamIndex)]; saved.isList())
        for (const Value& id : saved.list())
            if (const Value& hero = ledger["heroes"][id.text()]; hero.isMap()) members.add(hero.deepCopy());
    return members.empty() ? strongestTeam() : members;
}

ValueList PlayerView::strongestTeam() const {
    ValueList members = heroes();
    members.resize(std::min(members.size(), teamSize));
    return members;
}

int PlayerView::powerOf(const Value& hero) const {
    return powerAlone(hero) + powerOfBonds(ledger, valueAs<int>(hero["heroID"]));
}

int PlayerView::sharedPower() const {
    if (!shared) shared = powerForAll(call, ledger);
    return *shared;
}

int PlayerView::powerOfTeam(const ValueList& heroes) const {
    int power = 0;
    for (const Value& hero : heroes) power += powerOf(hero) + sharedPower();
    return power;
}

ValueMap PlayerView::extras() const {
    return {{"ChessAttr", chessBonusOf(call, ledger)},          {"ChessPower", chessPowerOf(call, ledger)},
            {"TeamLevel", ledger["profile"]["teamPowerLevel"]}, {"relicRecord", orEmptyMap(ledger["relics"])},
            {"fetterRecord", membersOf(ledger["bonds"])},       {"FatterRate", bondRateOf(ledger)}};
}

void addToFightLog(const Call& call, ValueList& log, std::int64_t opponentId, bool won, int change) {
    constexpr int logLength = 20;
    const PlayerView opponent(call, opponentId);
    log.insert(0, ValueMap{{"time", call.now()},
                           {"acID", opponentId},
                           {"name", opponent.name()},
                           {"noneplayer", false},
                           {"level", opponent.level()},
                           {"icon", opponent.icon()},
                           {"win", won},
                           {"rank", change},
                           {"revenged", false}});
    log.resize(std::min(log.size(), logLength));
}

} // namespace server

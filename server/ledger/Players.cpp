#include "server/Players.h"

#include "engine/core/Sorting.h"
#include "game/data/DataTypes.h"
#include "game/rules/ChessRules.h"
#include "game/rules/LevelRules.h"
#include "server/HeroPoints.h"
#include "server/Ledger.h"
#include "server/Tables.h"

namespace server {

namespace {

constexpr int teamSize = 3;

/// Each main attribute feeds several others, and is worth nearly the same through them.
constexpr float powerPerMainPoint = 2.9f;

/// The power of a point in a column of the table "HeroPower".
float powerRate(std::string_view column) {
    auto& rates = tables().mHeroPowerTable;
    float sum = 0;
    for (const char* kind : {"ATK", "DEF", "HEAL", "ALL"}) sum += rates.GetValue(kind, column, 0.f);
    return sum / rates.GetValue("Per", column, 1.f);
}

float powerOfRank(const TableRow& rank) {
    float power = rank.Get("HeroADDPower", 0);
    for (const char* code : {"HP", "AD", "AP", "AR", "MR", "ArP", "MP", "Cri", "HPR", "CR"})
        power += rank.Get(concat("HeroAttr", code), 0) * powerRate(code);
    return power;
}

TableRow rankRowOf(const Value& hero) {
    return tables().mHeroAttributeTable.Row(valueAs<int>(hero["heroID"]), valueAs<int>(hero["rank"]));
}

ValueList membersOf(const Value& map) { return map.isMap() ? map.map().values() : ValueList(); }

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

PlayerView::PlayerView(const Call& call, std::int64_t accountId) : id(accountId), ledger(call.readLedger(accountId)) {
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

ValueMap PlayerView::chessBonus() const {
    const Sheet bonus{ValueMap()};
    for (const Value& square : membersOf(ledger["chess"])) {
        const Value& hero = ledger["heroes"][square["HeroID"].text()];
        if (!hero.isMap()) continue;
        const TableRow row = tables().mChessBoardTable.Row(valueAs<int>(square["PosID"]));
        const std::string code = row.Get("Attribute", "");
        bonus.add(code, ChessRules::Bonus(row, valueAs<int>(square["Level"]), ownPoints(hero, code)));
    }
    return bonus.entries();
}

int PlayerView::chessPower() const {
    float power = 0;
    for (const auto& [code, hundredths] : chessBonus()) power += valueAs<int>(hundredths) * powerRate(code) / 100;
    return truncateToInt(power);
}

ValueMap PlayerView::extras() const {
    return {{"ChessAttr", chessBonus()},
            {"ChessPower", chessPower()},
            {"TeamLevel", ledger["profile"]["teamPowerLevel"]},
            {"relicRecord", orEmptyMap(ledger["relics"])},
            {"fetterRecord", membersOf(orEmptyMap(ledger["bonds"]))}};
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

int powerOf(const Value& hero) {
    float power = powerOfRank(rankRowOf(hero));
    for (const char* code : {"STR", "DEX", "INT", "VIT"}) power += grownPoints(hero, code) * powerPerMainPoint;
    for (const Value& level : hero["skillLevel"].list()) power += valueAs<int>(level) * powerRate("Skill");
    return truncateToInt(power);
}

int powerOfTeam(const ValueList& heroes) {
    int power = 0;
    for (const Value& hero : heroes) power += powerOf(hero);
    return power;
}

} // namespace server

#include "server/HeroWorth.h"

#include "game/data/VersionControl.h"
#include "game/rules/ChessRules.h"
#include "game/rules/ItemId.h"
#include "game/rules/LevelRules.h"
#include "game/worth/AccountWorth.h"
#include "game/worth/HeroBuild.h"
#include "server/Locks.h"
#include "server/Tables.h"

namespace server {

namespace {

int integerOf(const Value& entry, std::string_view member) {
    return valueAs<int>(entry[member].toInteger().value_or(0));
}

List<int> integersOf(const Value& list) {
    List<int> numbers;
    if (list.isList())
        for (const Value& entry : list.list()) numbers.add(valueAs<int>(entry));
    return numbers;
}

HeroBuild buildOf(const Value& hero) {
    HeroBuild build{.heroID = integerOf(hero, "heroID"),
                    .rank = integerOf(hero, "rank"),
                    .star = integerOf(hero, "star"),
                    .level = integerOf(hero, "level"),
                    .skillLevels = integersOf(hero["skillLevel"]),
                    .wings = integersOf(hero["hadwings"]),
                    .skins = integersOf(hero["skinstate"])};
    // A rank-up item has no levels here, as no request raises one.
    for (const Value& isFilled : hero["equipment"].list()) build.rankSlots.add({isFilled.flag(), 0});
    const List<int> slotLevels = integersOf(hero["partsLevel"]);
    const ValueList& worn = hero["parts"].list();
    for (int slot = 0; slot < worn.size(); ++slot)
        if (const ItemId piece = ItemId::Of(worn[slot].text()); piece.tableID != 0)
            build.pieces.add({Gear::Of(tables(), piece), slotLevels[slot]});
    return build;
}

AccountWorth::RelicState relicOf(const Value& entry) {
    AccountWorth::RelicState relic{integerOf(entry, "itemID"), integerOf(entry, "level"), integerOf(entry, "star"),
                                   integerOf(entry, "levelBreakLv"), integerOf(entry, "starBreakLv")};
    for (const char* slot : {"slot1", "slot2", "slot3", "slot4"}) relic.runes.add(integerOf(entry, slot));
    return relic;
}

int powerOfDragonSoul(const Call& call, const Value& ledger) {
    if (!isSwitchedOn(call, static_cast<int>(VersionControl::DragonSoul))) return 0;
    const auto rankOf = [&](int levelId) { return integerOf(ledger["stages"][concat(levelId)], "Rank"); };
    const auto isOn = [&](std::string_view id) { return id.empty() || isSwitchedOn(call, parseInt(id).value_or(-1)); };
    return AccountWorth::PowerOfPoints(tables(), AttributePoints(AccountWorth::OfDragonSoul(tables(), rankOf, isOn)));
}

} // namespace

int powerAlone(const Value& hero) { return PowerParts::Of(tables(), buildOf(hero)).Sum(); }

float bondRateOf(const Value& ledger) {
    const int vip = VipLevelOf(tables().mVIPTable, integerOf(ledger["profile"], "accumulatedVipExp"));
    return tables().mVIPTable.GetValue(vip, "FatterRate", 0.f);
}

int powerOfBonds(const Value& ledger, int heroId) {
    const float rate = bondRateOf(ledger);
    int power = 0;
    for (const Value& bond : membersOf(ledger["bonds"]))
        if (integerOf(bond, "MainHeroID") == heroId)
            power += AccountWorth::PowerOfBond(tables(), heroId, integerOf(bond, "FetterHeroID"),
                                               integerOf(bond, "Level"), rate);
    return power;
}

ValueMap chessBonusOf(const Call& call, const Value& ledger) {
    if (!isSwitchedOn(call, static_cast<int>(VersionControl::ChessBoard))) return {};
    const Sheet bonus{ValueMap()};
    for (const Value& square : membersOf(ledger["chess"])) {
        const Value& hero = ledger["heroes"][square["HeroID"].text()];
        if (!hero.isMap()) continue;
        const TableRow row = tables().mChessBoardTable.Row(integerOf(square, "PosID"));
        const std::string code = row.Get("Attribute", "");
        const float points = buildOf(hero).Shared(tables(), AttributeOfCode(code), {}, false);
        bonus.add(code, ChessRules::Bonus(row, integerOf(square, "Level"), points));
    }
    return bonus.entries();
}

int chessPowerOf(const Call& call, const Value& ledger) {
    AttributeMap hundredths;
    for (const auto& [code, value] : chessBonusOf(call, ledger))
        hundredths[AttributeOfCode(code)] = valueAs<int>(value);
    return AccountWorth::PowerOfHundredths(tables(), hundredths);
}

int powerForAll(const Call& call, const Value& ledger) {
    List<AccountWorth::RelicState> relics;
    for (const Value& entry : membersOf(ledger["relics"])) relics.add(relicOf(entry));
    const AttributePoints ofTeamLevel =
        AccountWorth::OfTeamLevel(tables(), integerOf(ledger["profile"], "teamPowerLevel"));
    return AccountWorth::PowerOfPoints(tables(), ofTeamLevel) + chessPowerOf(call, ledger) +
           AccountWorth::PowerOfRelics(tables(), relics, setting("RelicLvResonance"), setting("RelicStarResonance")) +
           powerOfDragonSoul(call, ledger);
}

} // namespace server

#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/rules/Currency.h"
#include "tests/balance/BalanceOrder.h"
#include "tests/balance/Pastimes.h"

namespace {

/// Plays one mode after the other at the levels that tools/income names, and prints what each has paid.
class Income : public LobbyTest {
protected:
    Income() {
        // Caves, the festival and the bond stages are open only while their activities run.
        for (const char* each : {"taught", "populate", "activity 4 0 11 3 99999999", "activity 16 0 9002 3 99999999",
                                 "activity 19 3001 11 3 99999999", "activity 19 3002 11 3 99999999"})
            server.order(each);
        logIn("income");
        account = server.logIn("income");
    }

    void visit(int level) {
        careful.playUpTo(0, level);
        // A first win would pay more than those after it.
        for (const int levelID : data.mLevelTable.GetIDList())
            if (data.mLevelTable.GetValue(levelID, "TeamLevel", 0) <= level)
                server.order(concat("set stages.", levelID, R"( {"Clear": 1, "Rank": 3})"));
        careful.ask("guild/joinguild", {{"guild", 1002}});
        reload();    // the client says which modes are open
        passAWeek(); // in which the last seasons are paid
        const ValueMap idle = gainOf({nullptr, [this] { passAWeek(); }});
        measure(level, {"Story stages", "", 90, 10, 10}, idle);
        for (const Pastimes::Pastime& pastime : Pastimes::all)
            if (pastime.stageType != laneStoryType) measure(level, pastime, idle);
        leaveTheArena();
    }

    /// Or its daily pay would go on.
    void leaveTheArena() {
        ValueList ladder = (*parseJson(server.order("shared arena")))["ladder"].list();
        ladder.remove(Value(account));
        server.order(concat("share arena ladder ", toJson(ladder)));
        server.order("set arena {}");
        server.order("set profile.pvpHighestRank 0");
    }

    /// A week of it, and another in which its season is paid.
    void measure(int level, const Pastimes::Pastime& pastime, const ValueMap& idle) {
        int goes = 0;
        const auto playADay = [&] {
            for (int go = 0; go < pastime.goesADay; ++go, ++goes) {
                server.order(concat("set profile.level ", level)); // which a go may have raised
                if (!pastimes.play(pastime)) break;
                server.order("clock +900");
            }
        };
        ValueMap won = gainOf({nullptr, [&] { passAWeek({nullptr, playADay}), passAWeek(); }});
        if (goes == 0) return;
        for (const auto& [id, amount] : idle) won[id] = won[id].toInteger().value_or(0) - 2 * amount.integer();
        for (const std::string& id : won.keys())
            if (won[id] == 0) won.erase(id);
        printRow("income", {{"level", level},
                            {"mode", pastime.name},
                            {"goes", goes},
                            {"seconds", pastime.seconds},
                            {"stamina", staminaOf(pastime.stageType)},
                            {"won", won}});
    }

    int staminaOf(int stageType) const {
        for (const int levelID : data.mLevelTable.GetIDList())
            if (stageType != 0 && levelID > BattleInfo::openingLevelID &&
                BattleInfo::getLevelBattleNumber(levelID) == stageType)
                return data.mLevelTable.GetValue(levelID, "StaminaCost", 0);
        return 0;
    }

    /// Takes what has come by mail each day.
    void passAWeek(const Action& playADay = {}) {
        for (int day = 0; day < 7; ++day) {
            playADay.callIfSet();
            server.order("clock +86400");
            ValueList letters;
            const Value inbox = server.ask("mail/inbox")["inbox"];
            for (const Value& letter : inbox.list())
                if (letter["itemList"].isList() && !letter["itemList"].list().empty()) letters.add(letter["mailIndex"]);
            careful.ask("mail/attachall", {{"ids", letters}});
        }
    }

    ValueMap gainOf(const Action& deed) {
        const ValueMap before = goods();
        deed();
        ValueMap gain = goods();
        for (auto& [id, amount] : gain) amount = amount.integer() - before.valueOr(id).toInteger().value_or(0);
        return gain;
    }

    ValueMap goods() {
        const Value ledger = server.ledger();
        ValueMap all = ledger["bag"].map();
        for (const CurrencyRule& rule : currencyRules)
            all[concat(rule.itemID)] = all[concat(rule.itemID)].toInteger().value_or(0) +
                                       ledger["money"][rule.ledgerName].toInteger().value_or(0);
        return all;
    }

    static constexpr int laneStoryType = 60; // each of its levels pays once
    std::int64_t account = 0;
    const Value order = balanceOrder();
    CarefulPlayer careful{server, {10101, 10201, 10301}};
    Pastimes pastimes{server, careful};
};

TEST_F(Income, OfEachMode) {
    for (const Value& level : order["levels"].list()) visit(valueAs<int>(level));
}

} // namespace

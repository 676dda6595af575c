/*
 * Sends requests straight to the server and checks by its ledger what they changed. A test first
 * makes a new player and brings it into the state it needs with a string of orders, then asks for
 * one action. The long table holds requests that must be refused with an exact reply and leave the
 * ledger as it was. The last two tests cover requests that succeed, where the rule lies in which
 * potions or pieces are used up.
 */
#include "tests/support/ServerTest.h"

namespace {

/// The server's own checks, asked past the client. The player is new but for what a test orders.
class GrowthRules : public ServerTest {
protected:
    // Each call logs in under another device name (device-1, device-2 and so on), so nothing that
    // an earlier call ordered carries over within a test.
    void newPlayer(std::string_view orders) {
        server.logIn(concat("device-", ++players));
        server.ask("player/createplayer", {{"name", ""}});
        // Orders are parted by semicolons, so none may contain one, not even inside its JSON.
        // Empty pieces are skipped, which lets a shared beginning such as bond end in "; " and
        // still be used alone.
        for (const std::string& order : split(replaceAll(orders, "; ", ";"), ";"))
            if (!order.empty()) server.order(order);
    }
    // The parameters must be a JSON object, since they are passed on as a map; an action without
    // any takes "{}".
    Value ask(std::string_view action, std::string_view params) { return server.ask(action, parseJson(params)->map()); }

    int players = 0;
};

TEST_F(GrowthRules, WhatIsNotAllowedIsRefusedAndCostsNothing) {
    struct Case {
        const char* why;
        std::string orders;
        const char *action, *params, *reply;
    };
    // The refusals that several rows share. Other features answer in forms of their own, with
    // "errorCode", "errorcode" or "State", and those are written out in their rows.
    constexpr const char *notAllowed = R"({"error_id":1012})", *noMoney = R"({"error_id":1002})",
                         *noItems = R"({"error_id":1003})", *ofYesterday = R"({"error_id":1028})";
    // Relics are closed to a new player: the row "relic too early" goes without this order and is
    // refused for it.
    const std::string relicsOpen = "set profile.level 19; ";
    // A relic in place with both of its breaks already made. A further break is therefore refused,
    // and the rows about dust and ore fail for want of material rather than for want of a relic.
    const std::string relic = relicsOpen + R"(set relics.1 {"relicID":1,"itemID":810101,"level":1,"star":1,)"
                                           R"("levelBreak":true,"starBreak":true}; )";
    // One bond, stored under the main hero's number and then the partner's. The row "bond not
    // formed" names 11101 as its second partner, for which there is no such entry.
    const std::string bond = R"(give 700002; set bonds.10101-10201 {"MainHeroID":10101,"Rank":1,"Level":1}; )";
    // A row should fail for the reason it names and no other, so what else the action needs has to
    // be ordered first. For example, "another's wing" has 999 of currency 2 and is still not
    // allowed, while "wing too dear" has been given none and hears about the gems. Likewise "skill
    // past its cap" asks for level 6, and the row after it stays at 5 in three skills to run out
    // of points instead.
    const Case cases[] = {
        {"skill past its cap", "", "hero/skilllevelup", R"({"id":10101,"skills":{"1":6}})", R"({"error_id":1005})"},
        {"skill points run out", "", "hero/skilllevelup", R"({"id":10101,"skills":{"1":5,"2":5,"3":5}})", notAllowed},
        {"points without VIP", "", "player/buyskillpoint", "{}", R"({"error_id":1014})"},
        {"star skipped", "give 600001 99", "hero/starup", R"({"id":10101,"star":3})", notAllowed},
        {"souls of another tier", "give 600001 19; give 610002", "hero/starup", R"({"id":10101,"star":2})", noItems},
        {"another's wing", "give 2 999", "hero/buyherowings", R"({"type":102011,"HeroID":10101})", notAllowed},
        {"wing too dear", "", "hero/buyherowings", R"({"type":101011,"HeroID":10101,"time":1})",
         R"({"State":"No Gem"})"},
        {"potion after the cap", "give 511002 2", "player/useexpitem", R"({"item_id":511002,"hero_dict":{"10101":2}})",
         notAllowed},
        {"stamina for a hero", "give 512001", "player/useitemdict", R"({"hero_id":10101,"item_dict":{"512001":1}})",
         notAllowed},
        {"combine unpaid", "give 211001 99", "player/combineitemdict", R"({"itemlist":[{"211002":26}]})", noMoney},
        {"combine of nothing", "", "player/combineitem", R"({"target_id":211001})", notAllowed},
        {"relic out of ore", "give 560001 9; give 560002", "player/combineitem", R"({"target_id":810101})", notAllowed},
        {"not in the box", "give 540002", "player/useitem",
         R"({"item_id":540002,"item_amount":1,"ChooseItemID":111004})", notAllowed},
        {"locked piece sold", "give 1110010100000000001", "player/sellitem",
         R"({"item_id":"1110010100000000001","item_amount":1})", notAllowed},
        {"sword as a helm", "give 111001", "hero/equippart", R"({"id":10101,"part":0,"item":111001,"heroItemID":0})",
         notAllowed},
        {"piece too high", "give 111002", "hero/equippart", R"({"id":10101,"part":3,"item":111002,"heroItemID":0})",
         notAllowed},
        {"roll made up", "give 111001", "hero/confirmenchanting",
         R"({"itemID":111001,"heroID":0,"index":3,"enchantingString":"111001010000030303"})", R"({"errorCode":"1"})"},
        {"its own material", "set profile.level 40; give 1 30000; give 111003040000000000 2", "hero/useitemrankup",
         R"({"targetItemID":"111003040000000000","heroID":0,"index":3,"materialItemID0":"111003040000000000",)"
         R"("materialItemID1":"111003040000000000"})",
         R"({"errorCode":"5555"})"},
        {"bond of strangers", "give 700005", "hero/fetterherorankup", R"({"HeroID":10101,"FHeroID":10501,"Rank":1})",
         notAllowed},
        {"partner's star", bond + "give 550001 9", "hero/fetterherorankup",
         R"({"HeroID":10101,"FHeroID":10201,"Rank":2})", notAllowed},
        {"bond above the player", bond, "hero/fetterherolevelup",
         R"({"HeroID0":10101,"FHeroID0":10201,"Level0":2,"LevelCount0":1,"All":1})", notAllowed},
        {"bond not formed", bond, "hero/fetterheroequip", R"({"HeroID":10101,"FHeroID1":10201,"FHeroID2":11101})",
         notAllowed},
        {"stamp at the top", "set profile.level 40; set stamps.0 40; give 560001 99", "stamp/upgradeStamp",
         R"({"BuildID":0})", notAllowed},
        {"stamp without ore", "set profile.level 40", "stamp/upgradeStamp", R"({"BuildID":3})", noItems},
        {"stamps not open yet", "give 560001 99", "stamp/upgradeStamp", R"({"BuildID":0})", notAllowed},
        {"relic too early", "give 810101", "relic/changeRelic", R"({"RelicID":1,"ItemID":810101})", notAllowed},
        {"no dust", relic, "relic/upgradeRelicStar", R"({"RelicID":1,"Count":1})",
         R"({"errorcode":1,"msg":"Money Error"})"},
        {"no break due", relic, "relic/relicLvBreak", R"({"RelicID":1})", R"({"errorcode":1,"msg":"Break Error"})"},
        {"ore short", relic + "give 560001 5", "relic/upgradeRelicRank", R"({"RelicID":1})",
         R"({"errorcode":1,"msg":"HasMaterial Error"})"},
        {"wrong position", relicsOpen + "give 810101 2", "relic/equipAllRelic", R"({"equips":{"1":810101,"2":810101}})",
         R"({"errorcode":1,"msg":"Item Error"})"},
        // Prices rise within a day, and a client that hasn't noticed the new one counts on.
        {"yesterday's stamina", "give 2 900", "player/buystamina", R"({"times":3})", ofYesterday},
        {"yesterday's revival", R"(give 2 900; set battle {"levelID":100101})", "fighting/revive", R"({"count":2})",
         ofYesterday},
        {"yesterday's arena", "give 2 900", "arena/resetCount", R"({"count":1})", ofYesterday},
        {"yesterday's attempts", R"(give 2 900; set stages.110101 {"Clear":1,"Rank":3})", "fighting/buydailytimes",
         R"({"levelID":110101,"count":1})", ofYesterday},
        {"yesterday's expedition", "set profile.level 40", "fighting/resetexpeditioncount", R"({"count":2})",
         ofYesterday},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.why);
        newPlayer(test.orders);
        // Taken after the orders and before the request, so that a server which refuses but has
        // already charged the player is caught as well.
        const Value before = server.ledger();
        // Replies are compared as text, so the order of their keys matters too.
        EXPECT_EQ(toJson(ask(test.action, test.params)), test.reply);
        EXPECT_EQ(server.ledger(), before);
    }
}

TEST_F(GrowthRules, LastPotionMayPassTheCapWhereverItIsListed) {
    newPlayer("give 511001; give 511002");
    // The table above refuses a second 511002 as coming after the cap. Here 511002 is listed
    // first, yet both potions must be used, so the server can't simply go by the order of the
    // list.
    ask("player/useitemdict", R"({"hero_id":10101,"item_dict":{"511002":1,"511001":1}})");
    const Value ledger = server.ledger();
    EXPECT_EQ(ledger["heroes"]["10101"]["level"], 5);
    EXPECT_TRUE(ledger["bag"].map().empty());
}

TEST_F(GrowthRules, BulkSaleSparesLockedHigherAndUntickedPieces) {
    // Only the pair of 111001020200000000 may be sold. The next one is locked, 111002 is too high
    // for the level asked, and the last is of the colour sent as "0".
    newPlayer("give 111001020200000000 2; give 1110010200000000001; give 111002020000000000; give 111001010000000000");
    ask("player/sellitems", R"({"level":"7","white":"0","green":"1","blue":"1","purple":"1"})");
    const Value ledger = server.ledger();
    EXPECT_EQ(ledger["bag"].map().size(), 3);
    // This comes to 5000 + 240 + 200 = 5440. Together with the three entries left in the bag, it
    // shows that both pieces of the pair were sold and nothing else was.
    EXPECT_EQ(ledger["money"]["coin"], 5000 + 2 * 60 * 2 + (120 + 280) / 2);
}

} // namespace

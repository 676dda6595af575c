/*
 * Sends hero, team, relic and item rank-up requests against scripted replies and checks the body
 * sent and the state after acceptance or refusal. A test passes its request to exchange, which
 * answers with the given reply and hands back the body; done counts successes and failures. Bag,
 * coins and heroes are filled before the request, since the reply is applied to them.
 */
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "tests/game/model/heroes/ScriptedRepliesTest.h"
#include "tests/support/Dialogs.h"

namespace {

class HeroRequests : public ScriptedRepliesTest {
protected:
    void loadAlbum(std::string reply) {
        exchange("hero/heroalbum", reply, [&] { player.Heros->LoadHeroAlbum(done); });
    }
    List<int> team(int index) const {
        List<int> heroes;
        for (const auto& [slot, member] : player.HeroTeam->m_GroupList.at(index)->m_Group) heroes.add(member.m_iID);
        return heroes;
    }
    /// With the helm twice as material, and 1000 coins.
    std::string rankUp(const Ref<Item>& piece, std::string reply) {
        setSwitch(VersionControl::ItemRankUp);
        player.SetCoin(1000);
        // The bag has to be filled before the choose list is built from it. Both entries name the
        // same helm, so an accepted rank-up leaves 3 - 2 = 1.
        The<PlayerBag>().SetItem(helm, 3);
        ItemRankUpManager& manager = *player.itemRankUpManager;
        manager.mainItem = piece;
        manager.itemID = piece->ID;
        manager.hero = piece->belongHero;
        // A bag piece has no hero and sends index 0; a worn one sends its slot.
        manager.index = piece->belongHero ? piece->PartType : 0;
        manager.itemRankUpChooseList = {player.GetItemByID(helm), player.GetItemByID(helm)};
        return exchange("hero/useitemrankup", reply, [&] { manager.UseItemRankUp(); });
    }

    static constexpr const char* blade = "110002040400000000";
};

TEST_F(HeroRequests, AlbumIsReplacedByWhatTheTablesKnow) {
    player.Heros->AddHero(make<Hero>(mage, 1, 1, 3));
    loadAlbum(R"({"storage": {"a": {"heroID": 1}, "b": {"heroID": 11}, "c": {"heroID": 1, "level": 10},
                              "d": {"heroID": 77}, "e": 5}})");
    EXPECT_THAT(player.Heros->GetHeroIDLists(), ElementsAre(knight, knightSkin));
    EXPECT_TRUE(The<PlayerHeroes>().checkherolist);
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(takeErrors().size(), 2);

    player.Heros->RefreshHeroPower();
    // The later knight entry wins: at level 10 he has 236, while the first would have 171. The
    // sheet's 276 includes raised skill levels, which this reply doesn't carry.
    EXPECT_EQ(player.GetHeroByID(knight)->Power(), 276 - 40);
    EXPECT_EQ(player.GetHeroByID(knightSkin)->m_iItemPower, Hero::NOT_COMPUTED);

    // A reply without storage is a failure and leaves both heroes in place, whereas an empty
    // storage clears the album.
    loadAlbum("{}");
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(player.Heros->GetHeroAmount(), 2);
    loadAlbum(R"({"storage": []})");
    EXPECT_EQ(player.Heros->GetHeroAmount(), 0);
}

TEST_F(HeroRequests, RankUpTakesTheOldRanksCostOnceItIsAccepted) {
    const Ref<Hero> hero = heroFrom(R"("heroID":1,"equipment":[1,1,1,1,1,1])");
    player.Heros->AddHero(hero);
    The<PlayerBag>().SetItem("200001", 5);
    The<PlayerBag>().SetItem("200002", 5);
    player.SetCoin(400);
    const auto state = [&] {
        return List<int>{hero->m_iRank, player.GetItemAmountByID(200001), player.GetItemAmountByID(200002),
                         static_cast<int>(player.Coin()), successes};
    };
    const auto send = [&] { player.Heros->HeroRankUp(knight, 2, done); };

    exchange("hero/rankup", R"({"error_id": 1003})", send);
    // The refusal opens a dialog, which is closed before the next request is sent.
    confirmDialog();
    EXPECT_THAT(state(), ElementsAre(1, 5, 5, 400, 0));

    // The price is that of rank 1: one 200001, two 200002 and 500 coins. It has to be taken from
    // the old rank's entry, as the next one costs 900.
    EXPECT_EQ(exchange("hero/rankup", "{}", send), R"({"id":"1","rank":"2"})");
    EXPECT_THAT(state(), ElementsAre(2, 4, 3, 0, 1)) << "500 coins of 400 leave none.";

    // The player has no mage, so nothing is sent and the count stays at the two requests above.
    player.Heros->HeroRankUp(mage, 2, done);
    frames(2);
    EXPECT_EQ(server.requests("hero/rankup").size(), 2);
}

TEST_F(HeroRequests, WingPurchaseNamesWingAndHero) {
    EXPECT_EQ(exchange("hero/buyherowings", "{}", [&] { player.Heros->BuyHeroWings(knight, 2); }),
              R"({"type":"2","HeroID":"1"})");
}

TEST_F(HeroRequests, TeamsAreLoadedAndSavedSlotBySlot) {
    HeroGroupList& teams = *player.HeroTeam;
    // Indices and members may come as numbers or as text. A group without members gets three empty
    // slots, while an explicit empty list stays empty.
    exchange("hero/herogrouplist",
             R"({"groupList": [{"groupIndex": 4, "members": [101, 0, "103"]}, {"groupIndex": "7"},
                               {"groupIndex": 8, "members": []}]})",
             [&] { teams.LoadHeroGroupList(done); });
    EXPECT_THAT(team(4), ElementsAre(101, 0, 103));
    EXPECT_THAT(team(7), ElementsAre(0, 0, 0));
    EXPECT_THAT(team(8), IsEmpty());

    const std::string sent = exchange("hero/setherogroup", "{}", [&] {
        teams.SetHeroGroup(4, {{1, 102}, {3, 104}}, done);
        // The reply hasn't been applied yet, so the team is still the old one.
        EXPECT_THAT(team(4), ElementsAre(101, 0, 103));
    });
    EXPECT_EQ(sent, R"({"index":"4","dict":"{\"1\":102,\"3\":104}"})");
    EXPECT_THAT(team(4), ElementsAre(101, 102, 103, 104));

    // Group 5 wasn't in the loaded list, so it starts from three empty slots before slot 0 is
    // filled.
    exchange("hero/setherogroup", "{}", [&] { teams.SetHeroGroup(5, {{0, 101}}, done); });
    EXPECT_THAT(team(5), ElementsAre(101, 0, 0));

    // A null list clears the teams and still counts as a success, the fourth after one load and
    // two saves.
    exchange("hero/herogrouplist", R"({"groupList": null})", [&] { teams.LoadHeroGroupList(done); });
    EXPECT_THAT(teams.m_GroupList, IsEmpty());
    EXPECT_EQ(successes, 4);
}

TEST_F(HeroRequests, RelicsSurviveAReplyThatLacksThem) {
    const auto load = [&] { player.relicRecord->LoadRelic(done); };
    exchange("relic/loadRelic", R"({"record": {"x": {"relicID": 3, "itemID": 810001, "level": 2, "slot4": 830001}}})",
             load);
    exchange("relic/loadRelic", "{}", load);
    // Relics are keyed by relicID, not by the reply's key x, and slot4 is the last of four places.
    EXPECT_THAT(player.relicRecord->record.at(3)->Slot, ElementsAre(0, 0, 0, rune));
    EXPECT_THAT((List<int>{successes, failures}), ElementsAre(1, 1));
}

TEST_F(HeroRequests, RankUpOfABagPieceMovesOneUnitToTheNewId) {
    The<PlayerBag>().SetItem(sword, 2);
    EXPECT_EQ(rankUp(player.GetItemByID(sword), R"({"errorCode": 0})"), toJson(ValueMap{{"targetItemID", sword},
                                                                                        {"heroID", "0"},
                                                                                        {"index", 0},
                                                                                        {"materialItemID0", helm},
                                                                                        {"materialItemID1", helm}}));

    // One of two swords becomes a blade and two of three helms are used, so one of each is left.
    for (const char* id : {sword, blade, helm}) {
        EXPECT_EQ(player.GetItemByID(id)->ID, id);
        EXPECT_EQ(player.GetItemAmountByID(id), 1) << id;
    }
    EXPECT_EQ(player.itemRankUpManager->mainItem->ID, blade);
    EXPECT_EQ(player.Coin(), 700u);
}

TEST_F(HeroRequests, RankUpOfAWornPieceChangesItsSlotUnlessItIsRefused) {
    player.Heros->AddHero(heroFrom(concat(R"("heroID":1,"parts":["","","",")", sword, "\"]")));
    const Ref<Item> piece = The<PlayerBag>().AllHeroEquipItem()[0];
    const Hero::Part& hand = *piece->belongHero->m_listParts[Hero::PartType::RightHand];

    // A non-zero code sent as text and a reply with no code are refusals alike. rankUp resets
    // coins and helms, so each round starts the same.
    for (const char* refusal : {R"({"errorCode": "4444"})", R"({"errorCode": "1"})", "{}"}) {
        rankUp(piece, refusal);
        EXPECT_EQ(hand.ID(), sword) << refusal;
        EXPECT_EQ(player.GetItemAmountByID(helm), 3);
        EXPECT_EQ(player.Coin(), 1000u);
    }
    EXPECT_THAT(rankUp(piece, R"({"errorCode": "0"})"), HasSubstr(R"("heroID":"1","index":3)"));
    EXPECT_EQ(hand.ID(), blade);
    // The changed piece stays in the hero's slot and isn't put in the bag.
    EXPECT_FALSE(player.GetItemByID(blade));
}

} // namespace

#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "tests/support/RoomContentsTest.h"

namespace {

using ActorsOnTheGridTest = RoomContentsTest;

TEST_F(ActorsOnTheGridTest, ALivingActorIsAContactAndNoFixedObstacle) {
    ASSERT_FALSE(actors().DObjects().empty());
    const Ref<IController> barrel = actors().DObjects()[0];
    const Vec3 place = barrel->Position();
    const auto isTouched = [&] {
        List<CollisionNormal> contacts;
        ground().GetCollisionNormals(place, 0.2f, contacts);
        return contacts.findIf([&](const CollisionNormal& each) { return each.intersectedCtrl == barrel; }) != nullptr;
    };
    List<Grid*> under;
    ground().GetGrids(*barrel, under);
    EXPECT_TRUE(under.contains(ground().GetGrid(place)));
    EXPECT_TRUE(isTouched());
    EXPECT_FALSE(ground().CollisionCheck(place, 0.2f));
    EXPECT_TRUE(ground().GetGrid(place)->ContainsAnyDobject());

    ASSERT_TRUE(hit(barrel));
    frames(2);
    EXPECT_FALSE(isTouched());
    EXPECT_FALSE(ground().CollisionCheck(place, 0.2f));
    EXPECT_EQ(ground().GetGrid(place)->zone, ground().CurrentZoneIndex());
}

TEST_F(ActorsOnTheGridTest, TheCellsOnAndBesideACharacterAreTakenOutOfAList) {
    List<Grid*> cells = ground().GetGrids_CurrentZone();
    const int before = cells.size();
    ground().RemoveIControllerNearestGrid(cells, {hero()});
    EXPECT_EQ(cells.size(), before - 5);
    EXPECT_FALSE(cells.contains(hero()->grid()));
}

TEST_F(ActorsOnTheGridTest, OnlyGoldIsPickedByItselfAndFreshGoldOnlyByForce) {
    drop({{"100", 250}, {"11100203", 1}}, middle + Vec3::right * 4);
    frames(5);
    ASSERT_EQ(lying().size(), 2);
    List<std::string> picked;
    const auto note = [&](const Ref<TreasureObject>& each, const Ref<PCController>&) { picked.add(each->itemID); };
    battle().CurrentRoom()->AutoPickGold(false, {nullptr, note});
    EXPECT_THAT(picked, IsEmpty());
    battle().CurrentRoom()->AutoPickGold(true, {nullptr, note});
    EXPECT_THAT(picked, ElementsAre("100"));
}

} // namespace

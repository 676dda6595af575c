#include "engine/physics/Colliders.h"
#include "tests/support/BareRoom.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class CollisionShapeTest : public EngineTest {
protected:
    BareRoom room{12, 12};
    GridSystem& grid = *room.grid;
    List<CollisionNormal> contacts;
};

TEST_F(CollisionShapeTest, TakesItsFormFromACollider) {
    const auto shapeOf = [&](std::string_view text) {
        const auto shape = spawn(text)->add<CollisionShape>();
        shape->Init(shape->m_collider(), GameObjectType::DObject);
        return shape;
    };
    const auto ball = shapeOf("Ball scale=2,1,3\n  + SphereCollider radius=0.5");
    EXPECT_EQ(ball->Radius, 1.5f);
    EXPECT_FALSE(ball->contains({1, 1, 1}));
    EXPECT_TRUE(ball->intersection(Vec3{1, 5, 1}, 0.1f));

    const auto crate = shapeOf("Crate at=2,7,0\n  + BoxCollider size=2,3,4");
    EXPECT_EQ(crate->AABB, Bounds::around({2, 0, 0}, {2, 3, 4}));
    EXPECT_TRUE(crate->ContainsYAxis(1.4f));
    EXPECT_FALSE(crate->ContainsYAxis(1.5f));
    EXPECT_TRUE(crate->intersection(*ball));
    EXPECT_TRUE(ball->intersection(*crate));

    shapeOf("Nothing");
    EXPECT_THAT(logged, testing::Contains(HasSubstr("collider is null!")));
}

TEST_F(CollisionShapeTest, AnswersASweepOnlyOnce) {
    const auto crate = room.box({3, 0, 3}, 1, 1);
    const Rectangle area({3, 0, 3}, 2, 2, 0);
    EXPECT_TRUE(crate->intersection(area, 7));
    crate->UpdateShape({9, 0, 9});
    EXPECT_TRUE(crate->intersection(area, 7));
    EXPECT_FALSE(crate->intersection(area, 8));
}

TEST_F(CollisionShapeTest, MovesFromCellsToCells) {
    const auto crate = room.box({3, 0, 3}, 1, 1);
    EXPECT_EQ(crate->GridsInShapeCount(), 4);
    EXPECT_EQ(crate->GridsOutShapeCount(), 8);
    EXPECT_THAT(crate->VerticesInShape(), ElementsAre(Vec3{3, 0, 3}));

    crate->UpdateShape({8.5f, 0, 8.5f});
    crate->InitGrids(grid);
    EXPECT_THAT(crate->GridsInShape(), ElementsAre(room.cell(8, 8)));
    EXPECT_FALSE(room.cell(3, 3)->ContainsCollisionShape());
    EXPECT_TRUE(room.cell(8, 8)->ContainsCollisionShape());
}

TEST_F(CollisionShapeTest, OutlivesItsRoomAndMovesIntoTheNext) {
    const auto pillar = room.pillar({3, 0, 3}, 1);
    const Ref<Grid> cell = room.cell(3, 3);
    grid.object().destroyNow();
    EXPECT_EQ(cell, nullptr);
    EXPECT_THAT(pillar->GridsInShape(), IsEmpty());
    pillar->ResetCalcEdgeBlock();

    BareRoom next(6, 6);
    pillar->InitGrids(*next.grid);
    EXPECT_TRUE(next.grid->CollisionCheck({3, 0, 3}, 0));
    EXPECT_EQ(pillar->TouchedGridVerticesCount(), 0);
}

TEST_F(CollisionShapeTest, TravelsAsJsonAndRefusesWhatIsDamaged) {
    const auto sent = room.box({3, 0, 7}, 2, 1.5f, 30, GameObjectType::DObject);
    const auto received = room.pillar({9, 0, 9}, 1);
    const std::string untouched = toJson(received->ToData());
    const std::pair<const char*, const char*> damages[] = {
        {"Rect", "null"},    {"Rect", "7"},           {"Rect", R"({"pos":{"x":1,"y":1,"z":0},"w":"2","a":0})"},
        {"Radius", "1e60"},  {"Radius", R"("wide")"}, {"AABB", R"({"center":{"x":0,"y":0,"z":0}})"},
        {"ShapeTypes", "2"}, {"GameObjectType", "4"}, {"TransparentWall", "null"}};
    for (const auto& [key, json] : damages) {
        ValueMap data = sent->ToData();
        data[key] = *parseJson(json);
        EXPECT_FALSE(received->SyncData(data)) << key << " " << json;
        EXPECT_EQ(toJson(received->ToData()), untouched);
    }

    ASSERT_TRUE(received->SyncData(*parseJson(toJson(sent->ToData()))));
    EXPECT_EQ(received->Rectangle().WorldVertices(), sent->Rectangle().WorldVertices());
    EXPECT_THAT(received->AABB.max, IsNear(sent->AABB.max));
    EXPECT_EQ(received->shapeType, ShapeTypes::Box);
    EXPECT_EQ(received->gameObjectType, GameObjectType::DObject);
}

TEST_F(CollisionShapeTest, GivesOneContactForAWallAndOneForEachSideOfAPillar) {
    const auto wall = room.box({6, 0, 2}, 10, 1);
    room.pillar({6, 0, 8}, 0.5f);
    EXPECT_TRUE(grid.GetCollisionNormals({6, 3, 2.9f}, 0, contacts));
    EXPECT_TRUE(grid.GetCollisionNormals(Rectangle({4, 0, 3}, 0.5f, 2, 10), {}, contacts));
    ASSERT_EQ(contacts.size(), 1);
    EXPECT_EQ(contacts[0].normal, Vec3::forward);
    EXPECT_EQ(contacts[0].collisionPos, (Vec3{4, 0, 3}));
    EXPECT_EQ(contacts[0].collisionObject, wall->Owner());

    contacts.clear();
    EXPECT_FALSE(grid.GetCollisionNormals({7, 0, 8}, 0.5f, contacts));
    for (const float x : {6.9f, 6.8f, 5.1f}) EXPECT_TRUE(grid.GetCollisionNormals({x, 0, 8}, 0.5f, contacts));
    ASSERT_EQ(contacts.size(), 2);
    EXPECT_THAT(contacts[0].normal, IsNear(Vec3{0.8f, 0, 0}));
    EXPECT_THAT(contacts[1].normalizdNormal, IsNear(-Vec3::right));
    EXPECT_EQ(allocationsDuring([&] { grid.GetCollisionNormals({5.2f, 0, 8}, 0.5f, contacts); }), 0);
}

TEST_F(CollisionShapeTest, AnOpenDoorIsTouchedButDoesNotBlock) {
    room.box({6, 0, 6}, 3, 1, 0, GameObjectType::OpenedDoor);
    EXPECT_FALSE(grid.GetCollisionNormals({6, 0, 6}, 0.5f, contacts));
    EXPECT_EQ(contacts.size(), 1);
    EXPECT_FALSE(grid.CollisionCheck({6, 0, 6}, 0.5f));
    EXPECT_TRUE(room.cell(6, 6)->AllEdgeClear());
}

TEST_F(CollisionShapeTest, AWallPushesWhoIsDeepInItBackIntoTheRoom) {
    const auto wall = room.box({6, 0, 6}, 12, 1.6f);
    room.enter({2, 0, 2}, {0, 0, 0});
    wall->FindNormalToCurrentZone();
    ASSERT_TRUE(grid.GetCollisionNormals({6, 0, 6.5f}, 0.5f, contacts));
    EXPECT_EQ(contacts[0].normal, -Vec3::forward);
}

TEST_F(CollisionShapeTest, AWalkerWhoYieldsToItsContactsSlidesAndStaysInside) {
    room.fence();
    room.box({6, 0, 6}, 4, 1, 30);
    Vec3 position{2, 0, 2};
    const auto walk = [&](Vec3 wish, int steps) {
        for (int i = 0; i < steps; ++i) {
            Vec3 step = wish.normalized() * 0.1f;
            contacts.clear();
            grid.GetCollisionNormals(position + step, 0.5f, contacts);
            for (const CollisionNormal& contact : contacts)
                step -= contact.normalizdNormal * std::min(0.f, dot(step, contact.normalizdNormal));
            position += step;
            ASSERT_FALSE(grid.CollisionCheck(position, 0.2f)) << toValue(position).text();
        }
    };
    walk({1, 0, -1}, 200);
    EXPECT_THAT(position, IsWithin(Vec3{10.5f, 0, 1.5f}, 0.15f)) << "It slides along the wall into the corner.";

    Random random(3);
    for (int round = 0; round < 100; ++round) walk(room.anyPoint(random) - Vec3{6, 0, 6}, 60);
    EXPECT_TRUE(Bounds::around({6, 0, 6}, {9.5f, 1, 9.5f}).contains(position));
}

} // namespace

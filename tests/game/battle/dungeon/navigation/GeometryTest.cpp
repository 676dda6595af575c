#include "engine/physics/Colliders.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"
#include "tests/support/EngineTest.h"

namespace {

/// A box that answers by the engine's rotations, and so owes nothing to `Rectangle`.
struct PlainBox {
    explicit PlainBox(Random& random)
        : center{random.range(-3.f, 3.f), 0, random.range(-3.f, 3.f)}, width(random.range(0.1f, 6.f)),
          depth(random.range(0.1f, 6.f)),
          yaw(random.range(0, 3) == 0 ? 90.f * random.range(0, 4) : random.range(0.f, 360.f)) {}

    Rectangle rectangle() const { return {center, width, depth, yaw}; }
    /// Negative inside.
    float distanceTo(Vec3 point) const {
        const Vec3 local = turn.inverse() * (point - center);
        const float x = std::abs(local.x) - width / 2, z = std::abs(local.z) - depth / 2;
        return x > 0 && z > 0 ? std::hypot(x, z) : std::max(x, z);
    }
    Vec3 corner(int k) const {
        return center + turn * Vec3{k % 4 < 2 ? width / 2 : -width / 2, 0, (k + 1) % 4 < 2 ? depth / 2 : -depth / 2};
    }

    Vec3 center;
    float width, depth, yaw;
    Quat turn = Quat::aroundAxis(Vec3::up, yaw);
};

/// Samples lie at most half of this apart, so nearer cases are left undecided.
constexpr float undecided = 0.2f;

template<class F> std::pair<float, float> leastAndMostAlong(Vec3 from, Vec3 to, F measure) {
    std::pair range{1e9f, -1e9f};
    for (int i = 0; i <= 64; ++i) {
        const float value = measure(mix(from, to, i / 64.f));
        range = {std::min(range.first, value), std::max(range.second, value)};
    }
    return range;
}

float gapFromOutline(const PlainBox& outlined, const PlainBox& other) {
    const auto gap = [&](Vec3 point) { return other.distanceTo(point); };
    float least = 1e9f;
    for (int k = 0; k < 4; ++k)
        least = std::min(least, leastAndMostAlong(outlined.corner(k), outlined.corner(k + 1), gap).first);
    return least;
}

TEST(GroundGeometry, BoxesOverlapWhenSamplingSaysSo) {
    Random random(1);
    for (int round = 0; round < 4000; ++round) {
        const PlainBox a(random), b(random);
        const float gap = std::min(gapFromOutline(a, b), gapFromOutline(b, a));
        if (gap > -0.001f && gap < undecided) continue;
        ASSERT_EQ(Rectangle::RectangleToRectangle(a.rectangle(), b.rectangle()), gap < 0) << "round " << round;
    }
}

TEST(GroundGeometry, CirclesPointsAndSegmentsMeetWhenSamplingSaysSo) {
    Random random(2);
    for (int round = 0; round < 3000; ++round) {
        SCOPED_TRACE(round);
        const PlainBox box(random);
        const Vec3 from = PlainBox(random).center, to = PlainBox(random).center;
        const float radius = random.range(0.1f, 3.f);
        ASSERT_EQ(Rectangle::PointToRectangle(from, box.rectangle()), box.distanceTo(from) < 0.0001f);
        ASSERT_EQ(Rectangle::CircleToRectangle(from, radius, box.rectangle()), box.distanceTo(from) <= radius);

        const auto check = [&](auto gapOf, bool crosses, const Vec3& crossing) {
            const auto [least, most] = leastAndMostAlong(from, to, gapOf);
            if (crosses) EXPECT_NEAR(gapOf(crossing), 0, 0.001f);
            if (least < 0 || least > undecided) EXPECT_EQ(crosses, least < 0 && most > 0);
        };
        Vec3 crossing;
        check([&](Vec3 point) { return box.distanceTo(point); },
              Rectangle::EdgeIntersectionCheck(from, to, box.rectangle(), crossing), crossing);
        check([&](Vec3 point) { return distance(point, box.center) - radius; },
              GroundTests::LineToCircle(from, to, from - box.center, radius, crossing), crossing);
    }
}

TEST(GroundGeometry, CornersAreNumberedFromTheLargestXAndZ) {
    Rectangle box({10, 5, 20}, 2, 4, 0);
    EXPECT_THAT(box.WorldVertices(), ElementsAre(Vec3{11, 0, 22}, Vec3{9, 0, 22}, Vec3{9, 0, 18}, Vec3{11, 0, 18}));
    EXPECT_THAT(box.WorldNormals(), ElementsAre(Vec3::forward, -Vec3::right, -Vec3::forward, Vec3::right));

    box.UpdateValue({}, 90);
    box.UpdateValue(Vec3::right);
    EXPECT_EQ(box.Max(), (Vec3{3, 0, 1})) << "A move keeps the turn.";
}

TEST(GroundGeometry, BordersCountForCirclesAndPointsButNotForBoxes) {
    const Rectangle box({}, 2, 2, 0);
    EXPECT_TRUE(Rectangle::RectangleToRectangle(box, box));
    EXPECT_FALSE(Rectangle::RectangleToRectangle(box, Rectangle({2, 0, 0}, 2, 2, 0)));
    EXPECT_TRUE(Rectangle::PointToRectangle({1.00005f, 0, 0}, box));
    EXPECT_FALSE(Rectangle::PointToRectangle({1.0002f, 0, 0}, box));
    EXPECT_FALSE(GroundTests::CircleToCircle({}, 0.5f, {1, 0, 0}, 0.5f));
    EXPECT_TRUE(GroundTests::FirstCheckCircleIntersection({}, 0.5f, {1, 9, 0}, 0.5f));

    Vec3 normal;
    EXPECT_TRUE(Rectangle::CircleToRectangle({0.5f, 0, 0}, 1, box));
    EXPECT_EQ(box.lastTimeInsidePoints, (Vec3{-0.5f, 0, 0}));
    EXPECT_TRUE(Rectangle::CircleToRectangle({2, 0, 0}, 1, box, normal));
    EXPECT_EQ(normal, Vec3::right);
    EXPECT_EQ(box.lastTimeInsidePoints, Rectangle::NotInside);
}

TEST(GroundGeometry, SegmentsOnOneLineMeetWhereTheyShareAStretch) {
    const auto meets = [](Vec3 from, Vec3 to) { return Rectangle::LineIntersectionLine({}, {2, 0, 0}, from, to); };
    EXPECT_TRUE(meets({2, 0, 0}, {2, 0, 5}));
    EXPECT_TRUE(meets({1, 0, 0}, {5, 0, 0}));
    EXPECT_FALSE(meets({3, 0, 0}, {5, 0, 0}));
    EXPECT_FALSE(meets({0, 0, 1}, {2, 0, 1}));

    Vec3 crossing;
    ASSERT_TRUE(Rectangle::EdgeIntersectionCheck({7, 0, 6}, {9.5f, 0, 6}, Rectangle({10, 0, 5}, 2, 2, 0), crossing));
    EXPECT_THAT(crossing, IsNear(Vec3{9, 0, 6})) << "It runs along a face.";
}

TEST(GroundGeometry, YawsAndPolygons) {
    for (const auto& [way, yaw] : {std::pair{Vec3::right, 90}, {-Vec3::right, -90}, {{0, 0, -1}, 180}, {{0, 5, 1}, 0}})
        EXPECT_NEAR(GroundTests::GetAngle(way), yaw, 0.001);

    const Vec3 a{}, b{2, 0, 0}, c{2, 0, 2}, d{0, 0, 2};
    EXPECT_TRUE(GroundTests::IsInTriangle(a, b, c, {1, 0, 1}));
    EXPECT_FALSE(GroundTests::IsInTriangle(a, b, c, {0.5f, 0, 1}));
    EXPECT_TRUE(GroundTests::IsInsideSquare(a, b, c, d, {0.5f, 0, 1}));
    EXPECT_FALSE(GroundTests::IsInsideSquare(a, b, c, d, {-0.5f, 0, 1}));
    EXPECT_EQ(GroundTests::ComputeTriangleArea_(a, b, c), -4);
}

using FootprintTest = EngineTest;

TEST_F(FootprintTest, CoversTheGroundUnderABoxCollider) {
    for (const char* pose : {"turn=0,30,0 scale=2,1,3", "scale=-1,1,1", "turn=40,70,0", "turn=20,0,25"}) {
        const auto box = spawn(concat("Box at=4,1,2 ", pose, "\n  + BoxCollider size=2,3,4"))->get<BoxCollider>();
        const Rectangle footprint(*box);
        for (const Vec3 point : Rectangle::GetColliderVertexPositions(*box))
            EXPECT_TRUE(Rectangle::PointToRectangle(point, footprint)) << pose;
        EXPECT_LT(footprint.Width * footprint.Height, 49) << pose;
    }
}

} // namespace

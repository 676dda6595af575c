#include "tests/support/EngineTest.h"

namespace {

TEST(Numbers, ConversionsAreDefinedForEverything) {
    EXPECT_EQ(truncateToInt(NAN), 0);
    EXPECT_EQ(truncateToInt(INFINITY), INT32_MAX);
    EXPECT_EQ(truncateToInt64(-1e30), INT64_MIN);
    EXPECT_THAT((List{roundHalfToEven(2.5), roundHalfToEven(3.5), roundHalfAway(2.5), roundHalfAway(-2.5),
                      truncateToInt(-2.9)}),
                ElementsAre(2, 4, 3, -3, -2));
}

TEST(Quat, TurnsLeftHandedAboutZThenXThenY) {
    EXPECT_THAT(Quat::fromEuler({0, 90, 0}) * Vec3::forward, IsNear(Vec3::right));
    EXPECT_THAT(Quat::fromEuler({90, 0, 0}) * Vec3::forward, IsNear(-Vec3::up));
    EXPECT_THAT(Quat::fromEuler({90, 90, 90}) * Vec3::right, IsNear(Vec3::right));
    EXPECT_NEAR(angleDegrees(mix(Quat(), Quat::fromEuler({0, 240, 0}), 0.25f), Quat::fromEuler({0, -30, 0})), 0, 0.01);
}

TEST(Quat, ComesBackFromAnglesAxesAndDirections) {
    Random random(1);
    for (int i = 0; i < 200; ++i) {
        const Vec3 angles{i < 20 ? 90 : random.range(-180.f, 180.f), random.range(0.f, 360.f),
                          random.range(0.f, 360.f)};
        const Quat turn = Quat::fromEuler(angles);
        EXPECT_NEAR(angleDegrees(Quat::fromEuler(turn.euler()), turn), 0, 0.05);
        EXPECT_NEAR(angleDegrees(Quat::lookingAlong(turn * Vec3::forward, turn * Vec3::up), turn), 0, 0.05);
        EXPECT_THAT(Quat::between(Vec3::up, turn * Vec3::up) * Vec3::up, IsWithin(turn * Vec3::up, 0.01f));
    }
    EXPECT_THAT(Quat::between(Vec3::up, -Vec3::up) * Vec3::up, IsNear(-Vec3::up));
    EXPECT_THAT(Quat::lookingAlong(Vec3::up) * Vec3::forward, IsNear(Vec3::up));
}

TEST(Mat4, PlacesAndInverts) {
    Mat4 matrix = Mat4::placing({1, 2, 3}, Quat::fromEuler({0, 90, 0}), {2, 3, 4});
    EXPECT_THAT(matrix.point({1, 1, 1}), IsNear(Vec3{5, 5, 1}));
    matrix.columns[2].w = 0.5f;
    const Vec4 back = matrix.inverse() * (matrix * Vec4{7, 8, 9, 1});
    EXPECT_THAT(back.xyz() / back.w, IsNear(Vec3{7, 8, 9}));
    EXPECT_EQ(Mat4::placing({}, {}, {}).inverse().point(Vec3::one), Vec3());
}

TEST(Random, TakesOneDrawForEachNumberAndExcludesTheLimit) {
    Random random(0), twin(0);
    EXPECT_EQ(random.draw(), 0xE220A839u); // the upper half of SplitMix64's first output
    EXPECT_EQ(random.range(5, 5), 5);
    random.fraction();
    List<int> none;
    EXPECT_THROW(random.pick(none), Fault);
    for (int i = 0; i < 4; ++i) twin.draw();
    EXPECT_EQ(random.draw(), twin.draw());

    Dictionary<int, int> counts;
    for (int i = 0; i < 3000; ++i) ++counts[random.range(-1, 2)];
    EXPECT_THAT(counts.keys(), testing::UnorderedElementsAre(-1, 0, 1));
    for (const int count : counts.values()) EXPECT_NEAR(count, 1000, 100);
    std::array<int, 3> picks{};
    for (int i = 0; i < 3000; ++i) ++random.pick(picks);
    for (const int count : picks) EXPECT_NEAR(count, 1000, 100);
}

class ClocksTest : public EngineTest {};

TEST_F(ClocksTest, EachFollowsWhatDrivesIt) {
    const double realStart = Clocks::real();
    Clocks::setServer(5000);
    Clocks::scaled.speed = 2;
    frame(0.25f);
    Clocks::battle.speed = 0;
    frame(3); // a hitch
    Clocks::skip(60);
    Clocks::setDevice(0);

    EXPECT_DOUBLE_EQ(Clocks::unscaled.now(), 3.25);
    EXPECT_NEAR(Clocks::scaled.now(), 0.5 + 2. / 3, 1e-6);
    EXPECT_DOUBLE_EQ(Clocks::battle.now(), 0.5);
    EXPECT_NEAR(Clocks::real() - realStart, 63.25, 1e-6);
    EXPECT_NEAR(Clocks::server(), 5063.25, 1e-6);
    EXPECT_NEAR(Clocks::device(), 0, 1e-6);
}

} // namespace

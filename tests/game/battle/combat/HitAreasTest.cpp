/*
 * Checks who stands in the area of a blow, and where on the ground an event can place something.
 * An event describes a sector or a strip by its offset, turn, width and reach, scaled by the
 * attacker's size. The main test compares the selection with separate trigonometry over thousands
 * of random cases; the others pin down single rules on scenes small enough to work out by hand.
 */
#include "engine/physics/Colliders.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/dungeon/navigation/Grid.h"
#include "tests/support/BareRoom.h"
#include "tests/support/CombatTest.h"

namespace {

class HitAreasTest : public CombatTest {
protected:
    ActorList struckBy(const BscFrameData& event, const ActorList& candidates, float bodySize = 1) {
        ActorList found;
        FightingFomula::SelectTargets(place, bodySize, event, candidates, found);
        return found;
    }

    const Ref<SceneObject> place = SceneObject::create("Attacker");
};

/// How far a point is from the area of an event, by trigonometry in the area's own frame.
double gapToArea(const BscFrameData& event, double size, Vec3 origin, double yawDegrees, Vec3 point) {
    // The offset follows the attacker's own facing, while the area is turned further by FP3.
    // Mixing up the two angles would shift the area as well as turn it.
    const double yaw = yawDegrees * radiansPerDegree, turned = yaw + event.FP3 * radiansPerDegree;
    const double dx = point.x - origin.x - size * (event.FP2 * std::sin(yaw) + event.FP1 * std::cos(yaw));
    const double dz = point.z - origin.z - size * (event.FP2 * std::cos(yaw) - event.FP1 * std::sin(yaw));
    const double ahead = dx * std::sin(turned) + dz * std::cos(turned);
    // The absolute value folds the area along its axis, so one side is enough for both shapes. FP4
    // is half the width of a strip, or half the angle of a sector.
    const double aside = std::abs(dx * std::cos(turned) - dz * std::sin(turned)), reach = event.FP5 * size;
    if (event.IP1 == 11)
        return std::hypot(std::max(0., aside - event.FP4 * size), std::max({0., -ahead, ahead - reach}));

    // The angle by which the point lies past the sector's edge, or 0 within it. The nearest point
    // is then sought on that edge: the sine gives the distance across, and the clamp keeps the
    // foot between tip and reach. More than 90 degrees past it, the tip itself is nearest.
    const double beyond = std::max(0., std::atan2(aside, ahead) - event.FP4 * radiansPerDegree),
                 away = std::hypot(dx, dz);
    return std::hypot(away * std::sin(beyond),
                      away * std::cos(beyond) - std::clamp(away * std::cos(beyond), 0., reach));
}

TEST_F(HitAreasTest, SectorsAndStripsPickWhomTrigonometryPicks) {
    const Ref<Dummy> target = foe({});
    // A fixed seed repeats the same cases on each run, so a reported case number can be found
    // again.
    Random random(7);
    int hits = 0;
    for (int i = 0; i < 6000; ++i) {
        BscFrameData event;
        event.IP1 = 10 + i % 2;
        event.FP1 = random.range(-1.f, 1.f), event.FP2 = random.range(-1.f, 2.f),
        event.FP3 = random.range(-180.f, 180.f);
        // Half angles beyond 180 degrees are included: they must act as a full disc and not wrap
        // round.
        event.FP4 = event.IP1 == 10 ? random.range(5.f, 200.f) : random.range(0.2f, 2.f);
        event.FP5 = random.range(2.f, 4.f);
        const float size = random.range(0.6f, 1.5f), yaw = random.range(0.f, 360.f);
        place->setLocalPose({random.range(-2.f, 2.f), 3, 1}, Quat::fromEuler({0, yaw, 0}));
        // The heights differ by up to six units, but the reference ignores them, so the selection
        // has to do the same.
        target->SetPosition({random.range(-5.f, 5.f), random.range(0.f, 9.f), random.range(-5.f, 5.f)});

        const double gap = gapToArea(event, size, place->position(), yaw, target->Position());
        // A target counts as struck when the gap is below 0.5. Right at that border, single and
        // double precision may disagree, so these cases are skipped.
        if (std::abs(gap - 0.5) < 0.01) continue;
        ASSERT_EQ(struckBy(event, {target}, size).size(), gap < 0.5) << "case " << i;
        hits += gap < 0.5;
    }
    // Guards against areas that miss everything, in which case the comparison would prove little.
    EXPECT_GT(hits, 800);
}

TEST_F(HitAreasTest, PassesOverThoseWhoCannotBeHitAndKeepsTheOrder) {
    const Ref<Dummy> far = foe({0, 0, 3}), touching = foe({3.5f, 0, 0}), dodging = foe({1, 0, 0}),
                     gone = foe({1, 0, 1}), near = foe({0, 0, -1});
    dodging->CharAnimation()->Invincible = true;
    gone->SetCanInterAct(false);
    // The order is that of the candidates, not of distance: far comes before near. The two in the
    // middle are close enough but are barred by their state.
    EXPECT_THAT(struckBy(*sweep(), {far, touching, dodging, gone, near}), ElementsAre(far, near));

    ActorList found;
    FightingFomula::CollectTargetBySquare_NoGC({}, {}, {1, 0, 3}, {far, near}, found);
    EXPECT_THAT(found, ElementsAre(far)) << "without a direction it lies along z";
    // A missing attacker is reported and leaves the list as it was, with the earlier result still
    // in it.
    FightingFomula::SelectTargets(nullptr, 1, *sweep(), {near}, found);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("pAttacker = null")));
    EXPECT_THAT(found, ElementsAre(far));
}

TEST_F(HitAreasTest, ASectorMeetsABoxByACornerASideOrFromWithin) {
    const auto meets = [](Vec3 at, float width, float depth) {
        return FightingFomula::SectorToRectangle(Vec3::forward, {}, 4, 20, Rectangle(at, width, depth, 0));
    };
    // The centre of the box lies 27 degrees off the axis, outside the 20 allowed. Its corner at
    // (1, 3.5) is at 16 degrees and 3.64 away, within the radius of 4.
    EXPECT_TRUE(meets({1.5f, 0, 3}, 1, 1)) << "a corner";
    EXPECT_TRUE(meets({10, 0, 2}, 40, 0.2f)) << "a long wall that only its sides cross";
    // The box spans z from -45 to 5 and holds the whole sector, so neither corners nor crossing
    // sides would reveal it.
    EXPECT_TRUE(meets({0, 0, -20}, 90, 50)) << "it lies inside";
    EXPECT_FALSE(meets({3, 0, 1}, 1, 1));
    EXPECT_FALSE(meets({0, 0, 5}, 1, 1));
}

TEST_F(HitAreasTest, ABossIsHitOnceHoweverManyOfItsPartsAre) {
    const Ref<Dummy> boss = foe({0, 0, 30});
    // The boss stands at 30, far out of reach, so just its parts can be struck. The two at x = -2
    // and 2 are, yet the boss is listed once, while both colliders are remembered.
    for (const float x : {-2.f, 9.f, 2.f}) {
        const Ref<SceneObject> part = SceneObject::create("Part", &boss->object());
        part->setPosition({x, 0, 2});
        boss->BOSSColliders.add(part->add<BoxCollider>());
    }
    EXPECT_THAT(struckBy(*sweep(), {boss}), ElementsAre(boss));
    EXPECT_THAT(boss->SettedColliders, ElementsAre(boss->BOSSColliders[0], boss->BOSSColliders[2]));
}

TEST_F(HitAreasTest, WarningsCoverMoreThanTheBlow) {
    BscFrameData event;
    event.IP1 = 11, event.FP4 = 0.1f, event.FP5 = 0.2f;
    // At size 2 the strip is 0.2 to each side and 0.4 long. The margin of 0.8 widens it to 1 at
    // the sides and 1.2 ahead, and lets it reach 0.8 behind.
    const HitShape blow = FightingFomula::CreateHitShape({}, Vec3::forward, Vec3::right, 2, event, 1, 1);
    for (const Vec3 point : {Vec3{1, 0, 1.19f}, {-1, 5, -0.79f}}) EXPECT_TRUE(blow.InArea(point));
    for (const Vec3 point : {Vec3{1.01f, 0, 0}, {0, 0, 1.21f}, {0, 0, -0.81f}}) EXPECT_FALSE(blow.InArea(point));
    EXPECT_TRUE(FightingFomula::CreateFlyItemHitShape({}, Vec3::forward, event, 1, 0.5f).InArea({1.5f, 0, 1.5f}));

    // Here an angle of 0 means a full disc, so a point straight behind is inside. The reach of 2
    // grows by 0.5, and the border at 2.5 itself is outside.
    event.IP1 = 10, event.FP4 = 0, event.FP5 = 2;
    const HitShape disc = FightingFomula::CreateHitShape({}, Vec3::forward, Vec3::right, 1, event, 1, 1);
    EXPECT_TRUE(disc.InArea({0, 0, -2.49f}));
    EXPECT_FALSE(disc.InArea({2.5f, 0, 0}));
    // An unknown shape covers nothing, not even its own centre.
    event.IP1 = 0;
    EXPECT_FALSE(FightingFomula::CreateHitShape({}, Vec3::forward, Vec3::right, 1, event, 1, 1).InArea({}));
}

TEST_F(HitAreasTest, FindsGroundToStandOnOrFallsBackOnItsCentre) {
    BareRoom room(20, 20);
    room.fence();
    room.enter({10, 0, 10}, {3, 0, 3});
    const int zone = room.cell(10, 10)->zone;
    place->setPosition({10.2f, 0, 10.2f});
    const Ref<BscFrameData> event = sweep();
    // Half an angle of 90 degrees gives the half disc ahead, which is why each place must lie
    // beyond z = 10.2.
    event->FP4 = 90;

    const List<Vec3> places = FightingFomula::SelectTargets(*place, 1, *event, *room.grid, zone);
    EXPECT_GT(places.size(), 8);
    for (const Vec3 point : places) EXPECT_TRUE(point.z > 10.2f && distance(point, place->position()) < 3);
    // The area is now too small to offer a place, so the attacker's own position is returned. With
    // a zone it doesn't stand in, even that is refused and the list stays empty.
    event->FP5 = 0.1f;
    EXPECT_THAT(FightingFomula::SelectTargets(*place, 1, *event, *room.grid, zone), ElementsAre(place->position()));
    EXPECT_THAT(FightingFomula::SelectTargets(*place, 1, *event, *room.grid, zone + 1), IsEmpty());
}

} // namespace

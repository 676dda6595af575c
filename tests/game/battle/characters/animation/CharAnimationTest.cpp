/*
 * Drives a single fighter through made-up takes, frame by frame, and checks which motion plays,
 * which events it raises and what it permits meanwhile. The constructor supplies the takes, build
 * assigns them to slots and initialises the fighter, and listen, where used, then records the
 * events; a test that wants a callback of its own sets it after listen. Times are exact because
 * the tests advance the clock themselves, with frames(n) lasting n sixtieths of a second. The last
 * two tests stand apart: one watches a clip player during pauses, the other the arithmetic of root
 * movement.
 */
#include "game/battle/characters/animation/CharAnimation.h"

#include "engine/animation/ClipPlayer.h"
#include "game/battle/characters/animation/AnimationOnPause.h"
#include "game/battle/characters/animation/ArtMove.h"
#include "game/battle/characters/animation/BuildingState.h"
#include "game/battle/characters/animation/CatchHolder.h"
#include "game/battle/session/PauseController.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/GameTest.h"

namespace {

using enum AnimationID;
using enum AnimationHandler::EWrapMode;
using testing::Contains;

// COUNT closes the enum, so its value is the number of slots that build fills by default.
constexpr int slotCount = static_cast<int>(COUNT);

/// A fighter without a controller. Every slot holds a second of nothing that may be interrupted halfway, unless the
/// test names another take for it.
class CharAnimationTest : public GameTest {
protected:
    // Runs after the fighter has been created but before any Init, which needs these takes. In a
    // Take entry FP1 is the length and FP2 the using time, both in seconds. The hit at 1.3 in
    // flurry lies past its end at 1.2 on purpose and must stay unheard, while IP5 merely numbers
    // the records so that a test can tell them apart.
    CharAnimationTest() {
        data.BscData().ParseJson(R"({
            "plain": {"Take": [{"SP1": "plain", "FP1": 1, "FP2": 0.5}]},
            "flurry": {"Take": [{"SP1": "flurry", "FP1": 1.2}],
                       "Hit": [{"frame": 0.1, "IP5": 1, "FP2": 1, "FP5": 2}, {"frame": 0.5, "IP5": 2, "FP5": 2.5},
                               {"frame": 1.2, "IP5": 3}, {"frame": 1.3, "IP5": 4}],
                       "FlyItem": [{"frame": 0.55, "IP5": 5}],
                       "Hold": [{"frame": 0.6, "IP1": 5, "IP5": 6}],
                       "CameraShake": [{"frame": 0.62, "IP5": 7}],
                       "CameraShake2": [{"frame": 0.64, "IP5": 8}],
                       "SkillEffect": [{"frame": 0.9, "IP5": 9}],
                       "Trail": [{"frame": 0.2}]},
            "shot": {"Take": [{"SP1": "shot", "FP1": 1}], "FlyItem": [{"frame": 0}], "Hit": [{"frame": 0, "FP5": 9}]},
            "charge": {"Take": [{"SP1": "charge", "FP1": 1}],
                       "Invincible": [{"frame": 0.1, "IP1": 1}],
                       "Hold": [{"frame": 0.1, "IP1": 2, "IP2": 1, "FP3": 3}, {"frame": 0.1, "IP1": 4, "FP1": 90},
                                {"frame": 0.5, "IP1": 1}, {"frame": 0.5, "IP1": 3}]},
            "lost": {"Take": "no_such_clip"},
            "headless": {"Hit": [{"frame": 0}], "Take": "run"}})",
                                 "test");
    }

    // Writes a pose table with the single row 1, one column for each slot. Names are quoted, so an
    // empty one gives an empty cell and thus a slot without a take. The table has to be in place
    // before Init looks up pose 1.
    void build(const Dictionary<int, std::string>& takesBySlot = {}, int columns = slotCount) {
        std::string labels = "PoseID", row = "1";
        for (int slot = 0; slot < columns; ++slot) {
            const std::string* take = takesBySlot.find(slot);
            labels += concat(",Slot", slot);
            row += concat(",\"", take ? *take : "plain", "\"");
        }
        setTable(data.mPoseTable, concat(labels, "\n", row));
        fighter->Init(1, nullptr);
    }
    static int slot(AnimationID id) { return static_cast<int>(id); }

    /// Notes each event as its kind and the record's `IP5`, with the number of its frame.
    void listen() {
        // The position in this array is the index of the callback, so the order must follow the
        // numbering in CharAnimation. A warning passes on the record of the hit it announces,
        // which is why both carry the same number.
        const char* kinds[] = {"hit", "next", "shoot", "shake", "shake2", "skill", "warn"};
        for (int i = 0; i < std::ssize(kinds); ++i)
            fighter->m_BscCallBacks[i] = {fighter, [this, kind = kinds[i]](BscFrameData& record) {
                                              heard.add(concat(kind, " ", record.IP5));
                                              heardAt.add(Clocks::frame());
                                          }};
    }

    const Ref<CharAnimation> fighter = SceneObject::create("Fighter")->add<CharAnimation>();
    List<std::string> heard;
    List<std::int64_t> heardAt;
};

TEST_F(CharAnimationTest, RaisesEventsInOrderAndOnTimeAtAnyFrameRate) {
    build({{slot(ATTACK_01), "flurry"}});
    listen();
    // Worked by hand from the times 0, 0.1, 0.3, 0.5, 0.55, 0.6, 0.62, 0.64, 0.9, 1 and 1.2.
    const std::pair<int, List<std::int64_t>> framesByRate[] = {{60, {1, 6, 18, 30, 33, 36, 38, 39, 54, 60, 72}},
                                                               {20, {1, 2, 6, 10, 11, 12, 13, 13, 18, 20, 24}},
                                                               {3, {1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 4}}};
    for (const auto& [rate, expected] : framesByRate) {
        SCOPED_TRACE(rate);
        heard.clear();
        heardAt.clear();
        const std::int64_t start = Clocks::frame();
        ASSERT_TRUE(fighter->PlayAttack(ATTACK_01, rate == 20));
        // Two seconds outlast the take of 1.2, so the fighter is back in his wait before the next
        // rate begins.
        for (int i = 0; i < 2 * rate; ++i) frame(1.f / rate);

        EXPECT_THAT(heard, ElementsAre("warn 1", "hit 1", "warn 2", "hit 2", "shoot 5", "next 6", "shake 7", "shake2 8",
                                       "skill 9", "warn 3", "hit 3"));
        // Turns absolute frame numbers into frames since the attack began.
        for (std::int64_t& each : heardAt) each -= start;
        EXPECT_EQ(heardAt, expected);
        EXPECT_TRUE(fighter->IsPlayingWait());
    }
}

// The second frame spans 0.33 to 0.67 and holds both the event at 0.6 and the shakes at 0.62 and
// 0.64. Since the callback at 0.6 starts another attack, the shakes must not follow. The replaced
// callback notes nothing itself, which leaves the shot at 0.55 as the last entry.
TEST_F(CharAnimationTest, AMotionBegunByAnEventDropsTheRestOfTheOldOne) {
    build({{slot(ATTACK_01), "flurry"}});
    listen();
    fighter->m_BscCallBacks[CharAnimation::NextMotion] = {
        fighter, [this](BscFrameData&) { fighter->PlayAttack(ATTACK_02, true); }};
    fighter->PlayAttack(ATTACK_01, false);
    for (int i = 0; i < 4; ++i) frame(1.f / 3);

    EXPECT_EQ(heard.back(), "shoot 5");
    EXPECT_EQ(fighter->PlayingAnimationID(), ATTACK_02);
}

TEST_F(CharAnimationTest, SpeedMovesTheEventsAndZeroHoldsTheMotion) {
    build({{slot(ATTACK_01), "flurry"}});
    listen();
    // At double speed 15 frames cover 0.5 seconds of the take, just enough for the second hit.
    // After the standstill, 3 frames at normal speed reach 0.55, so the motion goes on from where
    // it was held.
    fighter->PlayA(ATTACK_01, 2, false, Once);
    frames(15);
    EXPECT_EQ(heard.back(), "hit 2");

    fighter->SetAnimationSpeed(0);
    runFor(2);
    EXPECT_EQ(heard.back(), "hit 2");
    fighter->SetAnimationSpeed(1);
    frames(3);
    EXPECT_EQ(heard.back(), "shoot 5");
}

// Each round starts the motion afresh and asks for it again after 0.2 seconds. The playing time
// tells whether it really began again, whatever the return value says. An unforced skill restarts
// through Play but not through CrossFade.
TEST_F(CharAnimationTest, OnlySkillsAndForcedMotionsBeginAgain) {
    build();
    for (const auto& [id, force, fades, restarts] : {std::tuple{ATTACK_01, false, false, false},
                                                     {ATTACK_01, true, false, true},
                                                     {SKILL_02, false, false, true},
                                                     {SKILL_02, false, true, false},
                                                     {HIT_BACK, true, true, true}}) {
        fighter->Play(id, true, Once);
        frames(12);
        EXPECT_EQ(fades ? fighter->CrossFade(id, force, Once) : fighter->Play(id, force, Once), restarts);
        EXPECT_NEAR(fighter->PlayingAnimationTime(), restarts ? 0 : 0.2f, 1e-4);
    }
    // Asking for NONE counts as a success, yet leaves the current motion alone.
    EXPECT_TRUE(fighter->CrossFade(NONE, true, Once));
    EXPECT_EQ(fighter->PlayingAnimationID(), HIT_BACK);
}

TEST_F(CharAnimationTest, GatesOpenByMotionAndUsingTime) {
    build();
    // Attack, skill, dodge, run, fast run: before and after the using time.
    const std::tuple<AnimationID, const char*, const char*> gates[] = {
        {WAIT, "asdrf", "asdrf"},        {MOVE, "asd-f", "asd-f"},         {MOVE2, "asdrf", "asdrf"},
        {ATTACK_10, "asd--", "asdrf"},   {SKILL_04, "-----", "asd--"},     {SkillCtrlPose, "-----", "-----"},
        {POP_02, "-----", "asdr-"},      {DODGE, "-----", "-----"},        {HIT_BACK, "-sd--", "-sd--"},
        {HIT_AIR_UP, "--d--", "--d--"},  {HIT_AIR_STAY, "-----", "-----"}, {HIT_AIR_DOWN_WAIT, "--d--", "--d--"},
        {DEAD_REVIVE, "--d--", "--d--"}, {OPEN_CHEST, "--d--", "--d--"},   {DEAD, "-----", "-----"}};
    // Spells the gates as one word with a dash for a closed one, so that a mismatch shows all five
    // at once. An attack early on reads asd--, for instance: both ways of running are still
    // barred.
    const auto open = [this] {
        return concat(fighter->CanPlayAttack() ? "a" : "-", fighter->CanPlaySkill() ? "s" : "-",
                      fighter->CanPlayDodge() ? "d" : "-", fighter->CanPlayMove01() ? "r" : "-",
                      fighter->CanPlayMove02() ? "f" : "-");
    };
    for (const auto& [id, early, late] : gates) {
        fighter->Play(id, true, ClampForeverOnce);
        EXPECT_EQ(open(), early) << enumeratorName(id);
        EXPECT_EQ(fighter->EnableMove(), id == WAIT || id == MOVE || id == MOVE2);
        // After 0.6 seconds the using time of 0.5 has passed while the take of one second still
        // plays, so a change comes from the using time and not from a following motion.
        runFor(0.6f);
        EXPECT_EQ(open(), late) << enumeratorName(id);
    }
}

TEST_F(CharAnimationTest, MotionsThatRunOutAreFollowedByTheNext) {
    build();
    // Collects the changes of motion over about five seconds. The longest chain has four takes of
    // one second before the wait, so it fits. Motions that stay put, such as DEAD, are watched
    // long after their take has run out.
    const auto sequelOf = [this](AnimationID first) {
        List<AnimationID> seen{first};
        fighter->Play(first, true, ClampForeverOnce);
        for (int i = 0; i < 100; ++i, frame(0.05f))
            if (seen.back() != fighter->PlayingAnimationID()) seen.add(fighter->PlayingAnimationID());
        return seen;
    };
    EXPECT_THAT(sequelOf(HIT_AIR_UP), ElementsAre(HIT_AIR_UP, HIT_AIR_STAY, HIT_AIR_DOWN, HIT_AIR_DOWN_WAIT, WAIT));
    EXPECT_THAT(sequelOf(SKILL_01), ElementsAre(SKILL_01, WAIT));
    EXPECT_THAT(sequelOf(DEAD), ElementsAre(DEAD));
    EXPECT_THAT(sequelOf(WINNINGPOSE), ElementsAre(WINNINGPOSE));
    // MOVE loops even though it was started with a mode that plays once.
    EXPECT_THAT(sequelOf(MOVE), ElementsAre(MOVE));
    EXPECT_TRUE(fighter->IsLoop(MOVE));
}

// The records at 0.1 free movement and turning, with a follow range of 3 and 90 degrees a second,
// and those at 0.5 take both back. Hence the looks at 0.2 and 0.6 seconds.
TEST_F(CharAnimationTest, HoldEventsFreeAndBindItUntilTheMotionChanges) {
    build({{slot(SKILL_01), "charge"}});
    fighter->PlaySkill(1);
    runFor(0.2f);
    EXPECT_TRUE(fighter->EnableMove() && fighter->EnableFace() && fighter->HoldEventMove() && fighter->Invincible);
    EXPECT_EQ(fighter->RotateAnglePerSec, 90);
    EXPECT_EQ(fighter->HoldEventMoveFollowRange, 3);
    runFor(0.4f);
    EXPECT_FALSE(fighter->EnableMove() || fighter->EnableFace() || fighter->HoldEventMove());
    // Without a permitted turn the rate is -1, not 0.
    EXPECT_EQ(fighter->RotateAnglePerSec, -1);

    fighter->PlaySkill(1);
    runFor(0.2f);
    // Called at 0.2 seconds, before the closing records at 0.5, so it is the end of the motion
    // alone that clears the states.
    fighter->OnMotionEnd_(DODGE);
    EXPECT_FALSE(fighter->HoldEventMove() || fighter->Invincible);
}

TEST_F(CharAnimationTest, KnowsTheReachOfItsBlowsAndPicksAmongThoseItHas) {
    build({{slot(ATTACK_01), "flurry"},
           {slot(ATTACK_02), ""},
           {slot(ATTACK_03), ""},
           {slot(ATTACK_04), "shot"},
           {slot(ATTACK_05), ""}});
    // A hit reaches as far as FP2 and FP5 together: 1 + 2 = 3 for the first blow of flurry,
    // against 2.5 for the second. A take with a flying item counts as 0, so the 9 in shot doesn't
    // raise the fighter's maximum.
    EXPECT_EQ(fighter->GetHitMaxRangeByAnimationID(ATTACK_01), 3);
    EXPECT_EQ(fighter->GetHitMaxRangeByAnimationID(ATTACK_04), 0);
    EXPECT_EQ(fighter->HitMaxRange, 3);
    EXPECT_TRUE(fighter->IsFlyItemByAnimationID(ATTACK_04));
    EXPECT_FALSE(fighter->IsFlyItemByAnimationID(WAIT));

    // Only indices 0 and 3 have takes. Over 400 even picks the standard deviation is 10, so a
    // margin of 40 hardly ever fails by chance.
    int picks[5] = {};
    for (int i = 0; i < 400; ++i) ++picks[fighter->RandomAnimationIndex(0, 5, CharAnimation::EType::Attack)];
    EXPECT_NEAR(picks[0], 200, 40);
    EXPECT_EQ(picks[0] + picks[3], 400);
    // The upper bound is exclusive: 1 and 2 are both empty, while 3 would have been found.
    EXPECT_EQ(fighter->RandomAnimationIndex(1, 3, CharAnimation::EType::Attack), -1);
}

TEST_F(CharAnimationTest, NamesWhatIsMissingAndGoesOn) {
    // Three faults at once: two columns too many, a take whose clip doesn't exist and one whose
    // data can't be used. Each is reported and the rest of the pose still loads. The empty dodge
    // isn't reported until it is played.
    build({{slot(ATTACK_01), "lost"}, {slot(ATTACK_02), "headless"}, {slot(DODGE), ""}}, slotCount + 2);
    EXPECT_THAT(takeErrors(),
                ElementsAre(HasSubstr("41 motions"), HasSubstr("Cannot find animation clip: no_such_clip."),
                            HasSubstr("STake(headless)")));

    EXPECT_FALSE(fighter->Play(ATTACK_01, true, Once));
    // Only the newest error appears, because takeErrors has already handed over the earlier ones.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("no_such_clip is not exist.")));
    EXPECT_TRUE(fighter->IsPlayingWait());

    EXPECT_FALSE(fighter->PlayDodge(DODGE));
    EXPECT_THAT(logged, Contains(HasSubstr("Animation ID (DODGE) Take Name is Empty!")));
    // A motion without a take still becomes the current one and gives way to the wait a frame
    // later. A take with a missing clip, as above, leaves the wait undisturbed.
    EXPECT_TRUE(fighter->IsPlayingDodge());
    frame();
    EXPECT_TRUE(fighter->IsPlaying(WAIT));

    fighter->Init_(77);
    EXPECT_THAT(takeErrors(), Contains(HasSubstr("poseID: 77 is not exist .")));
    EXPECT_FALSE(fighter->PlayAttack(ATTACK_03, false));
    // Nothing is expected here beyond getting through these frames with an unknown pose.
    frames(3);
}

TEST_F(CharAnimationTest, StoppingSilencesItUntilTheNextMotion) {
    build({{slot(ATTACK_01), "flurry"}});
    listen();
    fighter->PlayAttack(ATTACK_01, false);
    // Comes before the first frame, so even the warning due at time 0 stays silent.
    fighter->Stop();
    runFor(2);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_TRUE(fighter->IsPlayingAttack());

    // The attack is still the current motion, yet it starts anew after a stop, without which an
    // unforced repeat would be refused.
    fighter->PlayAttack(ATTACK_01, false);
    runFor(2);
    EXPECT_EQ(heard.size(), 11);
    EXPECT_TRUE(fighter->IsPlayingWait());
}

TEST_F(CharAnimationTest, ATowerIdlesByWhatItHasLeft) {
    build();
    setSetting("ARAMTowerHitPoint", "[100, 50, 0]");
    fighter->IsBuilding = true;
    // The fighter owns the state and chooses his idle by it, so stateCheck has to run before the
    // motion ends. The reference holds as long as buildingState isn't replaced.
    BuildingState& tower = *(fighter->buildingState = make<BuildingState>(nullptr, nullptr));
    using enum BuildingState::Change;
    // Exactly half counts as damaged, and 4 of 1000 is not yet ruined although it is less than one
    // percent. A change is reported just once, and healing back to 900 restores the normal idle
    // without a report.
    for (const auto& [hp, change, idle] : {std::tuple{750, none, WAIT},
                                           {500, becameDamaged, MOVE},
                                           {300, none, MOVE},
                                           {4, none, MOVE},
                                           {900, none, WAIT},
                                           {0, becameRuined, DEAD_WAIT},
                                           {0, none, DEAD_WAIT}}) {
        EXPECT_EQ(tower.stateCheck(1000, hp), change) << hp;
        fighter->Play(hp > 0 ? EMO_01 : DEAD, true, Once);
        runFor(1.1f);
        EXPECT_EQ(fighter->PlayingAnimationID(), idle) << hp;
    }
    // A maximum of zero gives no change instead of a division by zero.
    EXPECT_EQ(tower.stateCheck(0, 10), none);

    setSetting("ARAMTowerHitPoint", "[]");
    // With an empty setting half the hit points still count as damage. A new state is made after
    // the setting has changed.
    EXPECT_EQ(make<BuildingState>(nullptr, nullptr)->stateCheck(10, 5), becameDamaged);
}

// Switching the holder off and destroying it must both set the fighter free. He keeps his place in
// the world, (1,0,2), and returns to his wait.
TEST_F(CharAnimationTest, AHolderThatGoesLetsGoOfItsCatch) {
    build();
    for (const bool destroyed : {false, true}) {
        const Ref<SceneObject> projectile = spawn("Hook\n  Point at=1,0,2\n    + CatchHolder");
        fighter->object().setParent(projectile->find("Point"), Keep::localPose);
        fighter->object().setLocalPosition({});
        destroyed ? projectile->destroyNow() : projectile->setActive(false);

        // Had the fighter been destroyed with the projectile, the checks below would have nothing
        // to look at.
        ASSERT_TRUE(fighter);
        EXPECT_FALSE(fighter->object().parent());
        EXPECT_THAT(fighter->object().position(), IsNear(Vec3{1, 0, 2}));
        EXPECT_TRUE(fighter->IsPlaying(WAIT));
    }
}

TEST_F(CharAnimationTest, ANewLifeKeepsNothingOfTheLast) {
    build();
    fighter->m_fPausingAnimationSpeed = 0.1f;
    fighter->RefreshSpeed();
    fighter->PlayDead();
    fighter->callAfter("ReStartMonsterAI_", 5);
    fighter->Invincible = fighter->DontNeedCollisionDetection = true;
    fighter->Stop();
    fighter->object().setActive(false);

    fighter->object().setActive(true);
    fighter->Init(1, nullptr);
    frames(6);
    EXPECT_TRUE(fighter->IsPlaying(WAIT));
    // Six frames make 0.1 seconds only at full speed; the slowdown from the former life would give
    // 0.01.
    EXPECT_NEAR(fighter->PlayingAnimationTime(), 0.1f, 1e-4);
    EXPECT_FALSE(fighter->isCallPending("ReStartMonsterAI_") || fighter->Invincible ||
                 fighter->DontNeedCollisionDetection);
}

TEST_F(CharAnimationTest, APointerMovesDuringALessonButNotUnderADialog) {
    // The clips last nine seconds, so neither can end during the test. The pointer gains 0.1
    // seconds unpaused and 0.1 during the lesson, then nothing once the dialog is open as well.
    const Ref<ClipPlayer> player = SceneObject::create("Pointer")->add<ClipPlayer>();
    const Ref<ClipState> tapping = player->addClip(make<AnimationClip>(9.f), "tap");
    const Ref<ClipState> unused = player->addClip(make<AnimationClip>(9.f), "drag");
    player->object().add<AnimationOnPause>();
    player->play("tap");
    frames(6);
    PauseController::Instance()->SetTutorialPause(true);
    frames(6);
    PauseController::Instance()->SetUIPause(true);
    frames(6);

    EXPECT_NEAR(tapping->time(), 0.2f, 1e-4);
    EXPECT_EQ(unused->time(), 0);
}

// Covered holds the distance from the start reached so far, and a call returns the gain along the
// root's present direction. When the root falls back from 0.5 to 0.2 the step is zero, but covered
// follows it down, so a later 0.5 yields 0.3.
TEST(ArtMoveTest, HandsOutWhatTheRootHasGainedAndNeverPullsBack) {
    float covered = 0;
    EXPECT_THAT(takeRootStep({0, 0, 0.4f}, covered), IsNear(Vec3{0, 0, 0.4f}));
    EXPECT_THAT(takeRootStep({0, 0, 0.5f}, covered), IsNear(Vec3{0, 0, 0.1f}));
    EXPECT_THAT(takeRootStep({0.2f, 0, 0}, covered), IsNear(Vec3{}));
    EXPECT_THAT(takeRootStep({0.5f, 0, 0}, covered), IsNear(Vec3{0.3f, 0, 0}));
}

} // namespace

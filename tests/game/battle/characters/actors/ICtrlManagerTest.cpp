#include "game/battle/characters/actors/ICtrlManager.h"

#include "game/model/battle/BattleInfo.h"
#include "tests/support/BareRoom.h"
#include "tests/support/BareStage.h"

namespace {

using enum EICtrlType;
using testing::IsEmpty;
using BattleType = Game::BattleType;

/// Notes who has left, and lets the test pick cells with it.
class Witness : public StillActor {
public:
    using IController::GetPathFindNearsetGrid_;
    using IController::GetPathFindRandomGrid_;
    void ClearAITarget(const Ref<IController>& leaving) override { forgotten.add(leaving->object().name); }

    List<std::string> forgotten;
};

class ICtrlManagerTest : public BareStage {
protected:
    Ref<Witness> enlist(EICtrlType kind, CampType camp, std::string name = "Actor") {
        const Ref<Witness> actor = SceneObject::create(std::move(name))->add<Witness>();
        actor->eICtrlType = kind;
        actor->SetCamp(camp);
        actors.AddController(actor);
        return actor;
    }
    /// The groups that hold anybody: the player's side, the enemies, and the minions of each.
    std::string groups() const {
        return concat(actors.PcCampGroup.empty() ? "" : "P", actors.EnemyCampGroup.empty() ? "" : "E",
                      actors.PcCampMinionGroup.empty() ? "" : "p", actors.EnemyCampMinionGroup.empty() ? "" : "e");
    }

    ICtrlManager& actors = *scene->iCtrlManager;
};

TEST_F(ICtrlManagerTest, KnowsWhoFightsOnWhichSide) {
    constexpr int holyNight = 900201;
    const struct {
        EICtrlType kind;
        CampType camp;
        BattleType battle;
        const char* groups;
    } cases[] = {{Monster, CampType::EnemyCamp, BattleType::Normal, "E"},
                 {MonsterMinion, CampType::EnemyCamp, BattleType::Normal, "Ee"},
                 {PCMinion, CampType::PcCamp, BattleType::Normal, "Pp"},
                 {Mine, CampType::None, BattleType::Mine, "PE"},
                 {Trap, CampType::EnemyCamp, BattleType::Normal, ""},
                 {Chest, CampType::PcCamp, BattleType::Normal, ""},
                 {DObjects, CampType::EnemyCamp, BattleType::Normal, ""},
                 {DObjects, CampType::None, BattleType::ARAM, "PE"},
                 {DObjects, CampType::PcCamp, BattleType::Festival, "P"}};
    BattleInfo::Instance()->levelID = holyNight;
    for (const auto& each : cases) {
        scene->type = each.battle;
        const Ref<IController> actor = enlist(each.kind, each.camp);
        EXPECT_EQ(groups(), each.groups) << enumeratorName(each.kind);
        EXPECT_TRUE(actors.IsControllerExisted(actor));
        actors.RemoveController(actor);
        EXPECT_EQ(groups(), "");
        EXPECT_FALSE(actors.IsControllerExisted(actor));
    }
    enlist(None, CampType::PcCamp, "Stranger");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("AddController ( Stranger )"), HasSubstr("EICtrlType.None")));
    EXPECT_EQ(groups(), "");
}

TEST_F(ICtrlManagerTest, AFallenHeroKeepsItsPlaceInTheTeam) {
    const Ref<IController> fallen = enlist(Player, CampType::PcCamp);
    actors.RemoveController(fallen);
    EXPECT_THAT(actors.PlayerTeam(), ElementsAre(fallen));
    EXPECT_THAT(actors.PcCampGroup, IsEmpty());
    actors.CampGroupAddItem(fallen);
    EXPECT_EQ(actors.GetGroupByCamp(CampType::EnemyCamp, false)->front(), fallen);
}

TEST_F(ICtrlManagerTest, ARoomTakesAllButTheHeroesAndThePooledWithIt) {
    const Ref<Witness> own = enlist(Player, CampType::PcCamp), minion = enlist(PCMinion, CampType::PcCamp);
    const Ref<Witness> waiting = enlist(Monster, CampType::EnemyCamp, "Waiting");
    waiting->isPooled = true;
    const Ref<Witness> summoned = enlist(MonsterMinion, CampType::EnemyCamp, "Summoned"),
                       chest = enlist(Chest, CampType::PcCamp, "Chest");
    actors.LeaveRoom();
    frame();
    EXPECT_TRUE(own && minion && waiting);
    EXPECT_FALSE(summoned || chest);
    EXPECT_EQ(groups(), "Pp");
    EXPECT_THAT(own->forgotten, ElementsAre("Waiting", "Summoned", "Chest"));
}

TEST_F(ICtrlManagerTest, AThingIsReachedAtAFreeCellOfTheSeekersZone) {
    BareRoom room{10, 10};
    for (int x = 0; x < 10; ++x) room.cell(x, 0)->zone = x < 8 ? 1 : 2;
    room.box({1.5f, 0, 0.5f}, 0.9f, 0.9f);
    const Grid *start = room.cell(0, 0), *elsewhere = room.cell(9, 0);
    Grid *blocked = room.cell(1, 0), *near = room.cell(2, 0), *far = room.cell(5, 0);
    ASSERT_FALSE(blocked->IsEmpty());

    EXPECT_EQ(Witness::GetPathFindNearsetGrid_(start, {blocked, far}, {near}), far) << "inside comes first";
    EXPECT_EQ(Witness::GetPathFindNearsetGrid_(start, {blocked}, {far, near}), near);
    EXPECT_FALSE(Witness::GetPathFindNearsetGrid_(elsewhere, {far}, {near}));
    EXPECT_FALSE(Witness::GetPathFindRandomGrid_(elsewhere, {far, near}));
    // The draw is 0 or 1, and both lead to the first free cell.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(Witness::GetPathFindRandomGrid_(start, {blocked, near, far}), near);
}

} // namespace

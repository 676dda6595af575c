#include "engine/assets/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/ui/screens/menu/topbar/StaminaInfo.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"
#include "tests/support/FeatureTest.h"
#include "tests/support/tutorial/Lessons.h"

namespace {

class Lessons : public FeatureTest {
protected:
    Lessons() {
        setTable(data.mNewGuideConditionTable, "ConditionID,Type,Value\n1,InLobby,0\n2,Level,99");
        for (const char* name : {"A", "B", "C"}) addButton(name);
    }

    /// Rows of "TypeID,ConditionID,Step,Priority,Save,Version", and of "StepID,Type,Value,NextStep,Condition".
    void teach(std::string_view types, std::string_view steps) {
        setTable(data.mNewGuideTypeTable, concat("TypeID,ConditionID,Step,Priority,Save,Version\n", types));
        setTable(data.mNewGuideStepTable,
                 concat("StepID,Type,Value,NextStep,Condition,LockAll\n", replaceAll(steps, "\n", ",1\n"), ",1"));
        guide.Initialize();
        guide.CheckType();
        rest();
    }
    Ref<NewGuideButton> addButton(const std::string& name, const std::string& type = "Button") {
        const Ref<SceneObject> button =
            spawn(concat(name, " from=UI/Kit/Button at=", 190 * (name[0] - 'C'), ",100"), windows.GetUICamera());
        button->get<Button>()->onClick += noting(name);
        return NewGuideButton::AddNewGuideButton(*button, type, "", name);
    }
    static Ref<NewGuideButton> mark(std::string_view name) { return shownObject(name)->get<NewGuideButton>(); }
    static std::string pointedAt() {
        const Ref<SceneObject> finger = World::find("UI_finger02_sfx(Clone)");
        return finger ? finger->parent()->name : "";
    }
    std::string tapAll() {
        play("tap A\ntap B\ntap C");
        return takeNotes();
    }

    NewGuide& guide = *NewGuide::Instance();
};

TEST_F(Lessons, LeadThroughTheirStepsAndAreRecordedHereAndOnTheServer) {
    teach("7,1,Talk,1,1,0",
          "Talk,AVG,1003,Never,0\nNever,Button,A,Press,2\nPress,Button,C,Last,0\nLast,Button,B,\"\",0");
    EXPECT_THAT(guide.GetTypeTargetValue("Button", ""), ElementsAre("A", "C", "B"));
    tap("_skip_Btn");
    EXPECT_EQ(pointedAt(), "C");
    EXPECT_EQ(tapAll(), "C");
    EXPECT_EQ(pointedAt(), "B");
    EXPECT_EQ(tapAll(), "B C");
    EXPECT_EQ(pointedAt(), "");
    EXPECT_FALSE(guide.IsNewGuide());

    settle();
    EXPECT_EQ(Preferences::text(NewGuide::NewGuideListKey()), "[7]");
    Preferences::remove(NewGuide::NewGuideListKey());
    reload();
    EXPECT_TRUE(guide.IsInFinishList(7));
    logIn("another-device");
    EXPECT_FALSE(guide.IsInFinishList(7));
}

TEST_F(Lessons, GiveTheBackKeyBackWhileTheBackButtonIsOutOfReach) {
    ScreenLinks::Bag.Open(ShowWindowParam::eMask);
    teach("7,0,Leave,1,1,0", "Leave,Back,Nowhere,\"\",0");
    back();
    EXPECT_EQ(windows.getWindowCount(), 1);
    runFor(4);
    back();
    EXPECT_EQ(windows.getWindowCount(), 0);
}

TEST_F(Lessons, LetTheBackKeyTapTheBackButtonThatTheyPointAt) {
    addButton("D", "Back");
    teach("7,0,Leave,1,1,0", "Leave,Back,D,Go,0\nGo,Button,A,\"\",0");
    back();
    EXPECT_EQ(takeNotes(), "D");
    EXPECT_EQ(pointedAt(), "A");
    back();
    EXPECT_EQ(takeNotes(), "");
}

TEST_F(Lessons, StartByPriorityConditionSwitchAndLevel) {
    teach("1,2,A,1,1,0\n2,1,A,1,1,55555\n3,1,A,9,1,0\n4,2,A,2,1,0\n4,1,B,3,1,0",
          "A,Button,A,\"\",0\nB,Button,B,\"\",0");
    EXPECT_EQ(guide.GetCurTypeID(), 4);
    tap("B");
    EXPECT_EQ(guide.GetCurTypeID(), 3);

    guide.Pause();
    EXPECT_FALSE(guide.IsNewGuide());
    EXPECT_EQ(tapAll(), "B A B C");
    guide.useActive();
    EXPECT_TRUE(guide.IsNewGuide());
    setSetting("MaxLevel", concat(player.Level()));
    EXPECT_FALSE(guide.IsNewGuide());
}

TEST_F(Lessons, ThatCannotGoOnMakeWayUnrecorded) {
    server.order("refuse player/givenewguidegift");
    teach("1,1,Missing,1,1,0\n2,1,Circle,2,1,0\n3,1,Never,3,0,0\n4,1,Gift,4,1,0\n5,1,A,5,1,0",
          "Circle,Button,B,Circle,2\nNever,Button,B,\"\",2\nGift,OpenUI,NewGuideGift,\"\",0\nA,Button,A,\"\",0");
    confirm();
    EXPECT_EQ(guide.GetCurTypeID(), 5);
    EXPECT_THAT(guide.FinishedList, IsEmpty());
    EXPECT_EQ(takeErrors().size(), 2);
}

TEST_F(Lessons, HoldNobodyToWhatTheyCannotPayForAnyMore) {
    setTable(data.mNewGuideConditionTable, "ConditionID,Type,Value\n1,InLobby,0\n1,Coin,100");
    teach("7,1,A,1,1,0", "A,Button,A,B,0\nB,Button,B,\"\",0");
    prepare({"set money.coin 99"});
    tap("A");
    EXPECT_EQ(takeNotes() + tapAll(), "AA B C");
    EXPECT_FALSE(guide.IsInFinishList(7));
}

TEST_F(Lessons, OneBackKeyClosesOneWindow) {
    ScreenLinks::Bag.Open(ShowWindowParam::eMask);
    NewGuideButton::AddToCloseButton(*windows.LastWindow(), "");
    teach("7,0,Leave,1,1,0", "Leave,Close,\"\",\"\",0");
    EXPECT_EQ(pointedAt(), "CloseButton");
    open<StaminaInfo>(ShowWindowParam::eNone);
    for (const int left : {1, 0}) {
        back();
        EXPECT_EQ(windows.getWindowCount(), left);
    }
    EXPECT_TRUE(guide.IsInFinishList(7));
}

TEST_F(Lessons, DontTalkOverTheWindowThatTheLastOneLedTo) {
    mark("A")->object().get<Button>()->onClick += [] { CUIManager::ShowGuildWindow(); };
    teach("1,1,A,1,1,0\n2,1,Talk,2,1,0", "A,Button,A,\"\",0\nTalk,AVG,1003,\"\",0");
    tap("A");
    EXPECT_TRUE(guide.IsInFinishList(1));
    EXPECT_TRUE(windows.GetWindow(ScreenLinks::GuildList.path));
    EXPECT_FALSE(guide.IsNewGuide());
}

TEST_F(Lessons, WaitUntilAllNewsHasBeenTold) {
    windows.m_fnLastWindow = {&guide, [this] { guide.CheckType(); }}; // as the lobby has it
    windows.ShowSystemOpen(0, {"Gacha", "Skill"}, {});
    rest();
    teach("1,1,A,1,1,0", "A,Button,A,\"\",0");
    back();
    EXPECT_TRUE(isShown("UISystemOpen"));
    EXPECT_EQ(guide.GetCurTypeID(), 0);
    rest();
    back();
    EXPECT_EQ(guide.GetCurTypeID(), 1);
}

TEST_F(Lessons, TheNewcomerGiftIsShownEvenWithoutItsPicture) {
    standIn(ScreenLinks::NewcomerGifts);
    server.order(R"(answer player/givenewguidegift {"State": "OK"})");
    teach("1,1,Gift,1,1,0", "Gift,OpenUI,NewGuideGift,\"\",0");
    EXPECT_TRUE(windows.GetWindow(ScreenLinks::NewcomerGifts.path));
    EXPECT_EQ(The<PlayerSignIn>().GuideGiftCount(), 1);
    EXPECT_TRUE(guide.IsInFinishList(1));
}

TEST_F(Lessons, AStepWhoseTargetNeverComesLiftsItsLocksAndGivesUpAfterASecondTry) {
    teach("1,1,Talk,1,1,0", "Talk,AVG,1003,A,0\nA,Button,A,Lost,0\nLost,Button,Nowhere,\"\",0");
    tap("_skip_Btn");
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_EQ(tapAll(), "A");
        runFor(4);
    }
    EXPECT_EQ(tapAll(), "A B C");
    EXPECT_FALSE(guide.IsNewGuide());
    EXPECT_FALSE(guide.IsInFinishList(1));
}

TEST_F(Lessons, LateButtonsAreLockedOrTargetedAndRecycledOnesLoseTheFinger) {
    teach("1,1,D,1,1,0", "D,Button,D,\"\",0");
    const Ref<NewGuideButton> cell = addButton("D");
    EXPECT_TRUE(addButton("E")->IsLock());
    EXPECT_EQ(pointedAt(), "D");

    cell->Register("Button", "", "Other");
    tap("D");
    EXPECT_EQ(pointedAt() + takeNotes(), "");

    NewGuideButton::AddNewGuideButton(cell->object(), "Button", "", "D", nullptr, false);
    tap("D");
    EXPECT_TRUE(cell->IsTarget());
    cell->Skip();
    EXPECT_TRUE(guide.IsInFinishList(1));
}

TEST_F(Lessons, TheGeneralLockRemembersWhatTheScreenWants) {
    const Ref<NewGuideButton> leave = addButton("D", "Back");
    mark("A")->EnableButton(false);
    guide.LockAll();
    guide.LockAll();
    mark("B")->EnableButton(false);
    EXPECT_EQ(tapAll(), "");
    EXPECT_FALSE(windows.m_bUndo);
    leave->object().destroyNow();
    EXPECT_TRUE(windows.m_bUndo);
    guide.UnlockAll();
    EXPECT_EQ(tapAll(), "C");
}

TEST_F(Lessons, WhereClosedFeaturesAreHiddenALockedButtonShowsOnceItHasBeenIntroduced) {
    setSwitch(VersionControl::KRIconVisible);
    for (const char* name : {"A", "B", "C"}) mark(name)->m_bKRVisible = true;
    setTable(data.mNewGuideStepTable,
             "StepID,Type,Value,NextStep,LockAll,Priority\nA,Button,A,B,1,1\nB,Button,B,\"\",1,2\nC,Button,C,\"\",1,3");
    startLessonAt("A");
    EXPECT_TRUE(isShown("B"));
    EXPECT_FALSE(isShown("C"));
    play("wait 0.1\ntap A\ntap B");
    EXPECT_TRUE(isShown("C"));
}

TEST_F(Lessons, ConditionsAskTheAccount) {
    prepare({"give 511001 3", "set profile.level 5", "set stages.100101.Clear 1", "set money.coin 50",
             "set profile.Gachaone 1"});
    const std::pair<const char*, bool> cases[] = {{"Hero,0,10101", true},
                                                  {"NoHero,0,10101", false},
                                                  {"Item,511001,3", true},
                                                  {"Item,511001,4", false},
                                                  {"NoItem,511001,3", true},
                                                  {"NoItem,511001,2", false},
                                                  {"Stage,0,100101", true},
                                                  {"Stage,0,100102", false},
                                                  {"NoStage,0,100102", true},
                                                  {"Level,0,5", true},
                                                  {"Level,0,6", false},
                                                  {"Coin,0,51", false},
                                                  {"Coin,0,-1", true},
                                                  {"Stamina,0,1", true},
                                                  {"NoHeroPart,10101,5", true},
                                                  {"NoHeroPart,10101,6", false},
                                                  {"HeroPart,10101,0", false},
                                                  {"NoGem,10101,0", true},
                                                  {"NoGem,11201,0", false},
                                                  {"GemOrItem,10101,0", false},
                                                  {"AnyGemNoEquip,10101,0", false},
                                                  {"HeroLevel,11201,7", true},
                                                  {"HeroLevel,10101,7", false},
                                                  {"HeroRank,11201,7", false},
                                                  {"HeroRank,10101,1", true},
                                                  {"SkillLevel1,10101,0", true},
                                                  {"NoTeamMember,10101,12", false},
                                                  {"NoGemWish,0,0", false},
                                                  {"NoTeamFull,0,12", true},
                                                  {"NoRelicEquip,0,1", true},
                                                  {"NoTeamFullOrNoAllInTeam,0,12", false},
                                                  {"NoRelicLevel,1,9", false},
                                                  {"NoFetter,10101,10201", true},
                                                  {"AnyHeroSkinOrLevel,11201,99", true},
                                                  {"HasButton,Button__A,0", true},
                                                  {"OpenUI,UIShop(Clone),0", false},
                                                  {"Misspelt,0,0", true}};
    for (const auto& [row, holds] : cases) {
        setTable(data.mNewGuideConditionTable, concat("ConditionID,Type,Param,Value\n1,", row));
        EXPECT_EQ(NewGuide::Conditions(1).IsCondition(), holds) << row;
    }
}

} // namespace

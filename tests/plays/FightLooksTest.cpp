#include "engine/audio/Mixer.h"
#include "engine/audio/Playback.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/data/bsc/BscDataParser.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BattleTest.h"

#include <set>

// Holds the clips, takes and tables under content/ to one another, frame by frame.

namespace {

class FightLooks : public BattleTest {
protected:
    /// Into a first round whose monsters only stand about.
    void enterIdleRound() {
        enter();
        areMonstersIdle = true;
        await("The monsters", [] { return !battle().Monsters().empty() && battle().FightState->AllEnemyPop(); });
        runFor(4);
    }
    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override {
        if (areMonstersIdle) battle().SetAIEnable(EICtrlType::Monster, false);
        BattleTest::frame(seconds, drawing);
    }

    /// How fast the left foot moves backwards while it is on the ground, as a share of the character's speed.
    /// `keepGoing` comes before every frame.
    float gripOf(CharController& character, const std::function<void()>& keepGoing) {
        const Ref<SceneObject> foot = character.CharAnimation()->FindBone("leftfoot");
        List<Vec3> places;
        for (int i = 0; i < 70; ++i) {
            keepGoing();
            frame();
            if (i >= 20)
                places.add(character.object().rotation().inverse() * (foot->position() - character.Position()));
        }
        const float ground = std::ranges::min(places, {}, &Vec3::y).y + 0.01f;
        List<float> speeds;
        for (int i = 1; i < places.size(); ++i)
            if (places[i - 1].y < ground && places[i].y < ground)
                speeds.add((places[i - 1].z - places[i].z) / frameSeconds);
        std::ranges::sort(speeds);
        return speeds.empty() ? 0 : speeds[speeds.size() / 2] / character.MoveSpeed();
    }

    static List<Ref<BscFrameData>> recordsOf(const BscFullData& take, BscDataType kind) {
        List<Ref<BscFrameData>> found;
        for (const BscData& records : take.mDataList)
            if (records.mDataType == kind) found.append(records.mFrameDataList);
        return found;
    }
    static bool isSounding(std::string_view name) {
        return Mixer::playbacks().findIf([name](const auto& sound) { return containsText(sound->clip->name, name); });
    }
    static bool showsNumber(int number) {
        return World::allNamed("Number/Text").findIf([number](const Ref<SceneObject>& label) {
            return label->get<Label>()->text() == concat(number);
        });
    }
    static bool isHUDShown() { return shownObject("PauseBtn")->getBelow<Widget>()->panel()->isShown(); }
    /// From 0 at the screen's bottom to 1 at its top.
    static float heightOnScreen(Vec3 point) { return battle().Camera3D()->worldToViewport(point).y; }

    bool areMonstersIdle = false;
};

TEST_F(FightLooks, NobodysFeetSlide) {
    constexpr float tolerance = 0.15f;
    enterIdleRound();
    PCController& hero = *battle().MainPCCtrl();
    const auto treadOnTheSpot = [&hero, start = hero.Position()] { hero.PlaceAt(start); };
    for (const auto& [push, gait] : {std::pair{"0 0.3", AnimationID::MOVE}, {"0 1", AnimationID::MOVE2}}) {
        play(concat("steer ", push));
        EXPECT_NEAR(gripOf(hero, treadOnTheSpot), 1, tolerance) << push;
        EXPECT_EQ(hero.CharAnimation()->PlayingAnimationID(), gait);
    }
    play("steer 0 0");

    std::set<int> seen;
    for (const std::int64_t group : data.mEnemyTable.GetIDList())
        for (int row = 0; row < data.mEnemyTable.GetIDCount(group); ++row) {
            const auto entry = make<Game::EnemyInfo>(group, row);
            if (!seen.insert(entry->m_MonsterID).second) continue;
            SCOPED_TRACE(entry->m_MonsterID);
            entry->Init(0);
            ASSERT_TRUE(CharMaker::StockMonsters(*entry->m_MonsterInfo, 1));
            const Ref<NPCController> monster = CharMaker::CreateMonster(entry, false, 1);
            monster->setEnabled(false); // or it would notice that it stands still
            monster->CharAnimation()->CrossFadeMove();
            EXPECT_NEAR(gripOf(*monster, [] {}), 1, tolerance);
        }
}

TEST_F(FightLooks, ABlowsFlashNumberSoundAndRecoilComeWithinAFrameOfIt) {
    enterIdleRound();
    PCController& hero = *battle().MainPCCtrl();
    const Ref<CharController> monster = battle().Monsters().front();
    monster->PlaceAt(hero.Position() + hero.Face() * 1.2f);
    monster->CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, 100'000);
    monster->SetHP(100'000);
    monster->ResetToWait();
    const auto signs = [&] {
        return std::array{monster->object().get<HitFlash>()->IsShaderChanged,
                          showsNumber(100'000 - monster->CharAttr()->HP()), isSounding("impact_"),
                          monster->CharAnimation()->PlayingAnimationID() != AnimationID::WAIT};
    };

    hero.DoAttack();
    for (int i = 0; i < 60 && monster->CharAttr()->HP() == 100'000; ++i) {
        EXPECT_THAT(signs(), testing::Each(false));
        frame();
    }
    frame();
    EXPECT_THAT(signs(), testing::Each(true));
}

TEST_F(FightLooks, EveryBlowOfASkillHasAnEffectAndASoundOfItsOwn) {
    constexpr float longestLead = 0.16f;
    const auto momentsOf = [](const BscFullData& take, BscDataType kind) {
        List<float> moments;
        for (const Ref<BscFrameData>& record : recordsOf(take, kind)) moments.add(record->Frame);
        return moments;
    };
    int blowCount = 0;
    for (const auto& [name, take] : data.BscData().mFullDataList) {
        const List<float> sounds = momentsOf(*take, BscDataType::Sound), effects = momentsOf(*take, BscDataType::SFX);
        // A trap makes itself heard only when it strikes somebody.
        if (sounds.empty()) continue;
        for (const float blow : momentsOf(*take, BscDataType::Hit)) {
            const auto isOnTime = [blow](float moment) { return moment <= blow && blow - moment < longestLead; };
            EXPECT_TRUE(std::ranges::any_of(sounds, isOnTime)) << name << " is silent at " << blow;
            EXPECT_TRUE(std::ranges::any_of(effects, isOnTime)) << name << " shows nothing at " << blow;
            ++blowCount;
        }
    }
    EXPECT_GT(blowCount, 100);
}

TEST_F(FightLooks, GroundIsMarkedLongEnoughToLeaveItAndUntilTheBlow) {
    constexpr float leastSeconds = 0.8f, tolerance = 0.01f;
    int markCount = 0;
    for (const auto& [name, take] : data.BscData().mFullDataList)
        for (const Ref<BscFrameData>& mark : recordsOf(*take, BscDataType::SFX)) {
            if (!mark->SP1.starts_with("warn_")) continue;
            SCOPED_TRACE(name);
            List<Ref<BscFrameData>> blows = recordsOf(*take, BscDataType::Hit);
            blows.append(recordsOf(*take, BscDataType::FlyItem));
            ASSERT_FALSE(blows.empty());
            const float seconds = blows.front()->Frame - mark->Frame;
            EXPECT_GT(seconds, leastSeconds - tolerance);
            const Ref<SceneObject> picture = Resources::load<SceneObject>(concat("SFX/BSC/", mark->SP1));
            // The area, which stays until the last blow, and what fills it until the first.
            const auto parts = picture->allBelow<ParticleEmitter>();
            ASSERT_EQ(parts.size(), 2);
            EXPECT_NEAR(parts[0]->lifetime.least, blows.back()->Frame - mark->Frame, tolerance);
            EXPECT_NEAR(parts[1]->lifetime.least, seconds, tolerance);
            ++markCount;
        }
    EXPECT_GT(markCount, 10);
}

TEST_F(FightLooks, ARollBegunAtFirstSightStillProtectsWhenTheBlowLands) {
    constexpr float markSeconds = 0.8f, quickestAnswer = 0.3f;
    const BscFullData& roll = *data.BscData().mFullDataList["dodge"];
    EXPECT_GE(recordsOf(roll, BscDataType::Invincible).back()->Frame, markSeconds - quickestAnswer);
}

TEST_F(FightLooks, ABossEntersInAShotOfItsOwnWhileTheFightWaitsAndThenFitsUnderItsBar) {
    for (const auto& [levelID, name] : {std::pair{100108, "Thornwarden"},
                                        {100208, "The Lantern Witch"},
                                        {100308, "Hark, the Silent Ringer"},
                                        {100408, "Morrow, Crowned with Dawn"}}) {
        SCOPED_TRACE(levelID);
        // On a first visit somebody has a word to say about the boss.
        prepare({concat("set stages {\"", levelID - 1, R"(": {"Clear": 1, "Rank": 3}})")});
        enterLobby();
        enter(levelID);
        battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, true);
        const Ref<SceneObject> camera = &battle().Camera3D()->object();
        const auto isFilmed = [&] {
            return battle().Boss && camera->parent() == battle().Boss->CharAnimation()->TCA();
        };
        await(
            "The entrance",
            [&] {
                battle().MainPC()->SetHP(battle().MainPC()->CharAttr()->MaxHP());
                if (!battle().Boss)
                    for (const Ref<CharController>& monster : List(battle().Monsters()))
                        if (monster->CanInterAct()) strike(*monster, monster->CharAttr()->MaxHP());
                if (isShown("_skip_Btn")) tap("_skip_Btn");
                return isFilmed();
            },
            300);

        const Ref<CharController> hero = battle().MainPC(), boss = battle().Boss;
        runFor(0.3f);
        const Vec3 place = hero->Position();
        runFor(2.5f);
        EXPECT_TRUE(isFilmed());
        EXPECT_FALSE(isHUDShown());
        EXPECT_LT(distance(hero->Position(), place), 0.5f);
        EXPECT_EQ(hero->CharAttr()->HP(), hero->CharAttr()->MaxHP());

        await("The talk", [] { return isShown("_skip_Btn"); });
        EXPECT_TRUE(boss->CharAnimation()->IsPlayingWait());
        const Ref<SceneObject> head = boss->CharAnimation()->FindBone("head");
        const float standingHeight = head->position().y;
        tap("_skip_Btn");
        await("The first blow", [&] { return boss->CharAttr()->HP() < boss->CharAttr()->MaxHP(); });
        EXPECT_FALSE(isFilmed());
        EXPECT_TRUE(isHUDShown());
        EXPECT_LT(heightOnScreen(head->position()), 0.75f);
        EXPECT_GT(heightOnScreen(hero->Position()), 0.1f);

        strike(*boss, boss->CharAttr()->MaxHP());
        await("The fall", [] { return isShown("UI_BossFalls"); }, 1);
        EXPECT_EQ(textOf("UI_BossFalls"), concat(name, " falls!"));
        await("The last words", [] { return isShown("_skip_Btn"); });
        EXPECT_LT(head->position().y, standingHeight / 2);
        EXPECT_TRUE(boss->object().isActive());
        BattleInfo::Instance()->ToOtherScene(Main::LobbyScene);
        awaitScene(Main::LobbyScene);
    }
}

} // namespace

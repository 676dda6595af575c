/*
 * Measures hint checks, coin gains, idle frames and quest updates on an account with a great deal
 * in it. The fixture builds that account by replacing tables and then filling the player from
 * them, so each table has to be in place before the objects that read it are made. The tests then
 * work on the player and the shared hint objects, and warm these up before they measure.
 */
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "tests/support/AccountTest.h"
#include "tests/support/Measure.h"

namespace {

/// 200 heroes, 1,000 stacks and 1,000 quests, with nothing to be done: no check can stop early.
class FullAccount : public AccountTest {
protected:
    FullAccount() {
        prepare({"set profile.level 40"});
        addHeroes();
        // For n = 7 the text is 111001010007000000. The four digits in the middle differ for each
        // n, so the thousand don't pile up in one stack.
        for (int n = 0; n < 1000; ++n) player.AddItem(formatText("11100101{0:0000}000000", n), 1, false);
        for (const int level : data.mLevelTable.GetIDList()) The<PlayerStages>().AddStageRecord(level, 1, false);
        addQuests();
        for (const HintType kind : {HintType::eHero, HintType::eQeust, HintType::eMenu}) addBadge(kind);
    }

    // The object is inactive while the component is added, so that its type is set by the time the
    // object becomes active.
    static void addBadge(HintType kind) {
        const Ref<SceneObject> dot = SceneObject::create("Dot");
        dot->setActive(false);
        dot->add<CUIHint>()->type = kind;
        dot->setActive(true);
    }

    void addHeroes() {
        std::string rows = "HeroID, HeroDataMainID, InHeroUI, HeroDataStar, HeroDataSoulItemID";
        std::string parts = "HeroID, Head1, Body1, Shoes1, RightHand1, LeftHand1, Accessories1";
        for (int id = 20001; id <= 20200; ++id) {
            rows += formatText("\n{0}, {0}, 1, 1, 600001", id);
            parts += formatText("\n{0}, 21, 31, 41, 13, 51, 61", id);
        }
        setTable(data.mHeroTable, rows);
        setTable(data.mHeroPartsTable, parts);
        // Comes after both tables are replaced and before any hero is made from their rows.
        data.MakeSetting();
        // Drops the heroes that the account began with, so that exactly the 200 of the new table
        // remain.
        player.Heros->m_Album.clear();
        for (const int id : data.mHeroTable.GetIDList()) {
            const auto hero = make<Hero>(id, 1, 40, 1);
            // The hero must exist first, as it tells its own highest skill level. With all skills
            // there, none is left to raise.
            hero->m_iSkillLevel = List<int>(HeroData::SKILL_COUNT, hero->MaxSkillLevel());
            player.Heros->AddHero(hero);
        }
    }

    /// Half of them haven't appeared.
    void addQuests() {
        using enum QuestType;
        const List<QuestType> kinds{PlayerLevel,    StageRecord, StageTypeRecord, CharacterRankCount,
                                    CharacterLevel, GetItem,     UseSystem};
        std::string rows =
            "QuestID, ResetType, AppearType1, AppearParam1, AppearValue1, TargetType1, TargetParam1, TargetValue1";
        // Quest 7 becomes "7, 1, 1, 6, 1, PlayerLevel, 12, 99999" with the kind in its written
        // form: 7 % 3 is 1, the quest before is 6, 7 % 2 is 1, 7 % 7 picks the first kind, and 10
        // + 7 % 5 is 12. The target of 99999 keeps them all unfinished.
        for (int id = 0; id < 1000; ++id)
            rows += formatText("\n{0}, {1}, 1, {2}, {3}, {4}, {5}, 99999", id, id % 3, id - 1, id % 2,
                               kinds[id % kinds.size()], 10 + id % 5);
        setTable(data.mQuestTable, rows);
        // A new record, so that no progress from the former quests is left.
        player.questrecord = make<QuestRecord>();
    }

    // Adds the answers up instead of joining them with ||, which would stop at the first true one
    // and leave the rest unmeasured.
    int litBadges() {
        return The<PlayerHeroHints>().IsHeroHint() + The<PlayerHints>().IsQuestHint() +
               The<PlayerHints>().IsSkinHint() + The<PlayerHeroHints>().IsTeamPowerHint() +
               The<PlayerHeroHints>().IsEnchanceHint() + The<PlayerHints>().IsRelicHint() +
               The<PlayerHints>().IsAramHint() + The<PlayerHints>().IsChessBoardHint() +
               The<PlayerBag>().IsTreasureInItemBag() + The<PlayerHints>().IsGuildGift() +
               The<PlayerHints>().IsMercenaryHint() + The<PlayerShops>().HasGemItemGacha();
    }
};

TEST_F(FullAccount, RedDots) {
    const auto checkInNewFrame = [this] {
        // Each run gets a frame of its own, so an answer kept for the current frame couldn't make
        // the later runs cheaper.
        Clocks::beginFrame(frameSeconds);
        litBadges();
    };
    checkInNewFrame();
    // A lit hint would mean that something is to be done, and that a check could stop early.
    ASSERT_FALSE(The<PlayerHeroHints>().HeroHint || The<PlayerHints>().QuestHint);
    reportBudget("red-dot checks of a full account", millisecondsOf(checkInNewFrame), 2);
    reportBudget("100 gains of coins in one frame", millisecondsOf([this] {
                     for (int gain = 0; gain < 100; ++gain) player.AddItem(ItemIds::coin, 1, true);
                 }),
                 4);
    reportBudget("an idle frame with the account loaded", millisecondsOf([this] { frame(); }), 0.2);
}

TEST_F(FullAccount, Quests) {
    player.QuestRefresh();
    // Fits the quests with id % 7 == 6 and id % 5 == 0, which are 20, 55, 90 and so on, one in 35.
    // The 101 reports of 1 stay far below the target.
    const auto report = [this] { player.QuestAddRecord(QuestType::UseSystem, 10, 1); };
    reportBudget("a progress report among 1,000 quests", millisecondsOf(report, 101), 0.1);
    reportBudget("a refresh of 1,000 quests", millisecondsOf([this] { player.QuestRefresh(); }, 101), 1);
}

} // namespace

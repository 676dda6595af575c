/*
 * Compares rows of the game's own tables with each other, so a failure here points at the data
 * more than at the code. One test gathers the lasting harm that effects in use can lay on
 * opponents and looks for each in the list of a cleansing effect. The other follows hero, talent,
 * take and projectile event down to the projectile's skill, and compares its effects with those of
 * the talent.
 */
#include "game/battle/combat/skills/SkillTypes.h"
#include "game/data/CommonData.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/GameTest.h"

namespace {

/// What the rows of the heroes' skills leave to each other.
class HeroSkills : public GameTest {
protected:
    // Type 0, passives and the special range, both ends included, are not blows of their own, so a
    // projectile needn't repeat them.
    static bool strikes(const EffectTable& effect) {
        return effect.SkillType != 0 && effect.SkillType != SkillTypes::Passive &&
               !(effect.SkillType >= SkillTypes::FirstSpecial && effect.SkillType <= SkillTypes::LastSpecial);
    }
    /// The take that a hero with this talent plays.
    static std::string takeOf(const TableRow& talent, int poseID) {
        // A take named by the talent goes first. Otherwise the pose table supplies the one for the
        // skill slot that the talent targets.
        const std::string own = talent.Get("ReplaceBSCTakeName", "");
        return own.empty() ? data().mPoseTable.GetValue(poseID, concat("Skill", talent.Get("TargetSkill", 0)), "")
                           : own;
    }
    static CommonData& data() { return TheTables(); }
};

TEST_F(HeroSkills, APriestessWashesOffAllThatAFoeCanLayOnTheTeam) {
    constexpr int cleansing = 10301402, firstInUse = 10'000'000, opponents = 0;
    const EffectTable cure(cleansing);
    // The cures are spread over two fields: a list separated by semicolons, and one more id in
    // Attr1.
    List<int> cured = *EffectTable::SplitSemicolon(cure.StringAttr1);
    cured.add(cure.Attr1);
    for (const int id : data().mEffectTable.GetIDList()) {
        const EffectTable effect(id);
        if (id < firstInUse || effect.TargetType != opponents) continue;
        const bool lasts = effect.SkillType == SkillTypes::Status || effect.SkillType == SkillTypes::DefenceUp;
        // What has to be cured depends on the type. An effect that grants a buff leaves the buff
        // named in Attr1 on its target, while a lasting effect is itself the id to remove. A 0
        // means there is nothing to wash off.
        const int harm = effect.SkillType == SkillTypes::GrantBuff ? effect.Attr1 : lasts ? id : 0;
        if (harm != 0) EXPECT_TRUE(cured.contains(harm)) << "Add " << harm << " to effect " << cleansing;
    }
}

TEST_F(HeroSkills, AProjectileStrikesWithAllThatTheTalentAdds) {
    for (const int heroID : data().mHeroTable.GetIDList()) {
        const TableRow hero = data().mHeroTable.Row(heroID);
        for (const char* slot : {"1_A", "1_B", "2_A", "2_B", "3_A", "3_B"}) {
            const TableRow talent = data().mTalentTable.Row(hero.Get(concat("TalentSkill", slot), 0));
            const Ref<BscFullData> take =
                data().BscData().mFullDataList.valueOr(takeOf(talent, hero.Get("HeroDataPoseID", 0)));
            // This stops the test, since the loops below follow the pointer.
            ASSERT_TRUE(take) << heroID << " " << slot;
            // These effects belong to the talent's skill, while a projectile strikes with the
            // skill named by its event in IP7. Each striking effect therefore has to stand in both
            // rows.
            const List<int> effects = data().GetSkill(talent.Get("ReplaceSkillID", 0)).EffectIDs;
            for (const BscData& events : take->mDataList)
                for (const Ref<BscFrameData>& event : events.mFrameDataList)
                    for (const int id : effects)
                        if (events.mDataType == BscDataType::FlyItem && id != 0 && strikes(EffectTable(id)))
                            EXPECT_TRUE(data().GetSkill(event->IP7).EffectIDs.contains(id))
                                << take->STakeName() << " doesn't strike with " << id;
        }
    }
}

} // namespace

#pragma once
#include "game/data/table/GUtTableSetting.h"
#include "game/data/table/KeyedViews.h"
#include "game/data/table/SmallTableDictionary.h"

/// Every static table of the game, empty until someone hands it the text of "Table/" plus its file name.
/// docs/tables.md tells what they hold.
///
/// These are the tables that many read, and two thirds of the game are compiled anew when the list changes. What one
/// feature reads is a `FeatureTable` in that feature's own header, and is found here only among the groups.
class GameTables {
    // These come first, because each table joins one of them as it is made.
    List<GUtTable*> m_resourceTables;
    List<GUtTable*> m_startupTables;
    List<GUtTable*> m_bundleTables;

    TablePath BuiltIn(const char* file) { return {file, &m_resourceTables}; }
    TablePath Startup(const char* file) { return {file, &m_startupTables}; }
    TablePath Bundled(const char* file) { return {file, &m_bundleTables}; }

public:
    GameTables();
    ~GameTables();

    /// The tables that ship inside the app.
    const List<GUtTable*>& DefaultResourceTables() const { return m_resourceTables; }
    /// The tables that the login screen reads after its first download.
    const List<GUtTable*>& StartupTabels() const { return m_startupTables; }
    /// The tables that come with the downloaded bundles, those of the features last.
    const List<GUtTable*>& DefaultAssetBundleTables() const { return m_bundleTables; }
    /// The three groups, one after another.
    List<GUtTable*> AllTables() const;

    /// "Table" and "item" give "Table/item".
    static std::string GetCompleteTablePath(std::string_view folder, std::string_view file);

    // Needed before the download
    GUtTableSetting mLocalSettingTable{BuiltIn("version_setting_local")};
    GUtTableKey2<std::string, std::string> mLanguageSetting{BuiltIn("LanguageSetting")};
    GUtTableKey1<std::string> mAtlasSetting{BuiltIn("AtlasSetting")};
    GUtTableKey1List<std::string> mSubtitle{BuiltIn("Subtitle")};
    GUtTableKey1<std::string> mLanguageProfile{Startup("LanguageProfile")};

    // Heroes
    GUtTableKey1<int> mHeroTable{Bundled("HeroData"), /*alwaysExist=*/true};
    GUtTableKey2<int, int> mHeroAttributeTable{Bundled("HeroAttribute")};
    GUtTableKey1List<int> mHeroAttrStarTable{Bundled("HeroAttrStar")};
    GUtTableKey2<int, int> mHeroStarGrowTable{Bundled("HeroStarGrow")};
    GUtTableKey2<int, int> mHeroEquipmentTable{Bundled("HeroEquipment")};
    GUtTableKey1<int> mHeroPartsTable{Bundled("HeroParts")};
    GUtTableKey1List<int> mHeroSkinWing{Bundled("HeroSkinWing")};
    GUtTableKey1<int> mHeroWingAttribute{Bundled("HeroWingsAttribute")};
    GUtTableKey1<int> mWingArtTable{Bundled("WingArtTable")};
    GUtTableKey1<int> mHeroExpTable{Bundled("HeroExp")};
    GUtTableKey1<int> mBuyExpSettingTable{Bundled("BuyExpSetting")};
    GUtTableKey1<int> mHeroVoiceTable{Bundled("HeroVoice")};
    GUtTableKey1<std::string> mHeroPowerTable{Bundled("HeroPower")};
    GUtTableKey1<int> mHeroCountPowerTable{Bundled("HeroCountPower")};
    GUtTableKey1<int> mHeroAbilityTable{Bundled("HeroAbility")};
    GUtTableKey1<int> mTalentTable{Bundled("Talent")};

    // Skills and effects
    GUtTableKey1<int> mPoseTable{Bundled("pose")};
    GUtTableKey1<int> mSkillTable{Bundled("Skill")};
    GUtTableKey1<int> mSkillCostTable{Bundled("skill_cost")};
    GUtTableKey1<int> mAramSkillTable{Bundled("AramSkill")};
    GUtTableKey1<int> mSkillToEffectTable{Bundled("skill_to_effect")};
    GUtTableKey1<int> mEffectTable{Bundled("Effect")};
    GUtTableKey1List<int> mEffectValueTable{Bundled("EffectValue")};
    GUtTableKey1List<int> mPassiveSkillEffectTable{Bundled("PassiveSkillEffect")};
    GUtTableKey1<int> mSFXTable{Bundled("SFXTable")};
    GUtTableSetting mUltraComboTable{Bundled("UC_setting")};
    GUtTableKey1<int> mBuffItemTable{Bundled("BuffItem")};

    // Items and relics
    GUtTableKey1<int> mItemTable{Bundled("item"), /*alwaysExist=*/true};
    GUtTableKey2<int, int> mEquipmentTable{Bundled("equipment")};
    GUtTableKey1<int> mEquipTypeTable{Bundled("equipattr1")};
    GUtTableKey1<int> mEquipAttrTable{Bundled("equipattr2")};
    GUtTableKey1<int> mSuitGroupTable{Bundled("suitgroup")};
    GUtTableKey1<int> mEnchance{Bundled("enchance")};
    GUtTableKey1<int> mRankTitleTable{Bundled("ranktitle")};
    GUtTableKey1<int> mEnchantingTable{Bundled("enchanting")};
    GUtTableKey1<int> mEnchantingCostTable{Bundled("enchanting_cost")};
    GUtTableKey1List<int> mEnchantingSkillTable{Bundled("enchanting_skill")};
    GUtTableKey1<int> mItemGuideTable{Bundled("ItemGuide")};
    GUtTableKey1List<int> mRewardTable{Bundled("reward")};
    GUtTableKey1<int> mRelic{Bundled("RelicList")};
    GUtTableKey1List<int> mRelicLvAttr{Bundled("RelicLvAttr")};
    GUtTableKey1List<int> mRelicStarAttr{Bundled("RelicStarAttr")};
    GUtTableKey1List<int> mRelicResonanceAttr{Bundled("Resonance")};
    GUtTableKey1List<int> mRelicBreakMat{Bundled("BreakMat")};

    // The player's growth
    GUtTableKey1<int> mUserLevelTable{Bundled("user")};
    GUtTableKey1<std::string> mSystemOpenLevelTable{Bundled("system_open_level")};
    GUtTableKey1<int> mTeamPowerExp{Bundled("TeamPowerExp")};
    GUtTableKey1<int> mTeamPowerAttr{Bundled("TeamPowerAttr")};
    GUtTableKey1<int> mChessBoardTable{Bundled("ChessBoard")};
    GUtTableKey2<int, int> mChessBoardUpgradeTable{Bundled("ChessBoardUpgrade")};
    GUtTableKey1<int> mGrowStampMain{Bundled("DragonMain")};
    GUtTableKey1<int> mGrowStampEffect{Bundled("DragonEffect")};
    GUtTableKey1List<int> mGrowStampMaterial{Bundled("DragonMaterial")};
    GUtTableKey1<int> mDragonSoulStageTable{Bundled("DragonSoul_Stage")};
    GUtTableKey1<int> mDragonSoulLevelTable{Bundled("DragonSoul_Level_Set")};
    GUtTableKey1List<int> mMainFetter{Bundled("MainFetter")};
    GUtTableKey1List<int> mFetterMat{Bundled("FetterMat")};
    GUtTableKey1<int> mFetterCost{Bundled("FetterCost")};
    GUtTableKey2<int, int> mFetterEffect{Bundled("FetterEffect")};
    GUtTableKey3<int, int, int> mFetterPower{Bundled("FetterPower")};
    GUtTableKey3<int, int, int> mFetterRankCondition{Bundled("FetterRankCondition")};
    GUtTableKey3<int, int, int> mFetterLevelCondition{Bundled("FetterLevelCondition")};
    GUtTableKey1<int> mFetterLevelTable{Bundled("Fetterlevel")};
    GUtTableKey1<int> mGoddnessTable{Bundled("Goddess_CheckList")};
    GUtTableKey1<int> mGoddnessWantMoneyTable{Bundled("Goddess_MoneyGuide")};

    // Levels and drops
    GUtTableKey1<int> mLevelGroupTable{Bundled("LevelGroup")};
    GUtTableKey1<int> mLevelTable{Bundled("Level")};
    GUtTableKey1List<int> mDungeonGroup{Bundled("DungeonGroup")};
    GUtTableKey1<std::int64_t> mRoundTable{Bundled("Round")};
    GUtTableKey1List<int> mRoundRandomDataTable{Bundled("RoundRandomData")};
    GUtTableKey1List<std::int64_t> mEnemyTable{Bundled("Enemy")};
    GUtTableKey0List mlevelPower{Bundled("levelPower")};
    GUtTableKey0List mPCTeamPower{Bundled("PCTeamPower")};
    GUtTableKey1<int> mResumeChanceTable{Bundled("ResumeChance")};
    GUtTableKey1<int> mStarRewardTable{Bundled("StarReward")};
    GUtTableKey1<int> mLevelDrop{Bundled("LevelDrop")};
    GUtTableKey1List<int> mDropTable{Bundled("Drop")};
    GUtTableKey1List<int> mTreasureListTable{Bundled("TreasureList")};
    GUtTableKey1<std::string> mDropSoundTable{Bundled("DropSound")};
    GUtTableKey1<std::string> mDoorSoundTable{Bundled("DoorSound")};

    // Monsters and objects
    GUtTableKey1<int> mMonsterTable{Bundled("MonsterTable2")};
    GUtTableKey1<int> mMonsterDifficultyTable{Bundled("MonsterDifficultyTable")};
    GUtTableKey1<int> mMonsterRaceTable{Bundled("MonsterRaceTable")};
    GUtTableKey1<int> mMonsterArtTable{Bundled("MonsterArtTable")};
    GUtTableKey1<int> mSkillGroupTable{Bundled("SkillGroup")};
    GUtTableKey1List<std::string> mEliteSkillTable{Bundled("EliteSkill")};
    GUtTableKey1<int> mAITable{Bundled("ai")};
    GUtTableKey1<int> mAIBehaviorTable{Bundled("ai_behavior")};
    GUtTableKey1List<int> mAISkillBehavior{Bundled("AISkillBehavior")};
    SmallTableDictionary<int> mObjectTable{Bundled("ObjectTable")};
    GUtTableKey1<int> mObjectLevelTable{Bundled("ObjectLevelTable")};
    GUtTableKey1List<std::string> mDObjectSoundTable{Bundled("DobjectSound")};

    // Arena, formations and ARAM
    GUtTableKey0List mpvpPower{Bundled("pvpPower")};
    GUtTableKey1List<int> mArenaScore{Bundled("ArenaScore")};
    GUtTableKey1<int> mArenaDailyReward{Bundled("arenadailyreward")};
    GUtTableKey1<int> mArenaHistoryRankReward{Bundled("ArenaHistoryRankReward")};
    GUtTableKey1<int> mArenaRewardIcon{Bundled("ArenaRewardIcon")};
    GUtTableKey1<int> mPeakArenaTimeTable{Bundled("PeakArena")};
    GUtTableKey1<int> mFormationAttribute{Bundled("formationattribute")};
    GUtTableKey1<int> mFormationGiftControl{Bundled("formationgiftcontrol")};
    GUtTableKey2<int, int> mFormationGiftData{Bundled("formationgiftdata")};
    GUtTableKey1<int> mAramWaitTable{Bundled("AramWaitTime")};
    GUtTableKey1<int> mAramDifficulty{Bundled("AramDifficulty")};
    GUtTableKey1List<int> mAramEnemyHeroTable{Bundled("ARAMLevelEnemyHero")};
    GUtTableKey1<int> mAramRankCopperReward{Bundled("AramRankRewardCopper")};
    GUtTableKey1<int> mAramRankSilverReward{Bundled("AramRankRewardSilver")};
    GUtTableKey1<int> mAramRankGoldReward{Bundled("AramRankRewardGold")};
    GUtTableKey1<int> mAramRankDiamondReward{Bundled("AramRankRewardDiamond")};
    GUtTableKey1<int> mAramRankGuildReward{Bundled("AramRankRewardGuild")};

    // Special modes
    GUtTableKey1<int> mEndlessLevelTable{Bundled("EndlessLevel")};
    GUtTableKey1<int> mEndlessBuyCountTable{Bundled("buy_endless")};
    GUtTableKey1<int> mEndlessRewardTable{Bundled("EndlessReward")};
    GUtTableKey0List mExpedition{Bundled("Expedition")};
    GUtTableKey1<int> mExpeditionContent{Bundled("ExpeditionContent")};
    GUtTableKey0List mexpeditionPower{Bundled("ExpeditionPower")};
    GUtTableKey1List<int> mBossWorldBossSetting{Bundled("WorldBossSetting")};
    GUtTableKey1<int> mWorldBossClinetSetting{Bundled("WorldBossClinetSetting")};
    GUtTableKey1<int> mBossPlayerReward{Bundled("DamageBossReward")};
    GUtTableKey1<int> mBossGuildReward{Bundled("GuildRankReward")};
    GUtTableKey1<int> mBossFinalAttackReward{Bundled("FinalAttackReward")};
    GUtTableKey1<int> mMineDifficulty{Bundled("runes_difficulty")};
    GUtTableKey1<int> mMineTypeTable{Bundled("MineType")};
    GUtTableKey1<int> mNationalWars{Bundled("nationalWars")};

    // Guilds
    GUtTableKey1<int> mGuildLevelTable{Bundled("GuildLevel")};
    GUtTableKey1<int> mGuildIconTable{Bundled("guildicon")};
    GUtTableKey1<int> mGuildRankTable{Bundled("guildiconrank")};

    // Shops and VIP
    GUtTableKey2<int, int> mShopTable{Bundled("Shop")};
    GUtTableKey1<int> mShopSettingTable{Bundled("ShopSetting")};
    GUtTableKey1<int> mBlackShopSettingTable{Bundled("BlackShopControl")};
    GUtTableKey1<int> mBlackShopRewardTable{Bundled("BlackShopReward")};
    GUtTableKey1<int> mBlackShopAddRewardTable{Bundled("BlackShopAdd")};
    GUtTableKey1<int> mGachaMoneySure{Bundled("Money_OneDraw")};
    GUtTableKey1<int> mGoldHandsTable{Bundled("goldhands")};
    GUtTableKey1List<int> mBuyMoneyTable{Bundled("buy_money")};
    GUtTableKey1<int> mBuyStaminaTable{Bundled("buy_stamina")};
    GUtTableKey1<int> mBuyDailyResetTable{Bundled("buy_dailyresetcost")};
    GUtTableKey1<int> mVIPTable{Bundled("vip")};
    GUtTableKey1<std::string> mVipUnitTable{Bundled("vip_unit")};
    GUtTableKey1List<int> mVIPGiftTable{Bundled("vip_store")};
    GUtTableKey1<int> mVIPGiftPackTable{Bundled("vip_gift")};

    // Quests, activities and gifts
    GUtTableKey1<int> mQuestTable{Bundled("quest")};
    GUtTableKey1List<int> mActivityInfo{Bundled("activityInfo")};
    GUtTableKey1<int> mStaticAcivityTabTable{Bundled("StaticAcivityTab")};
    GUtTableKey1<int> mStaticAcivitySubTable{Bundled("StaticAcivitySub")};
    GUtTableKey1<int> mStaticActivityQuestTable{Bundled("StaticAcivityQuest")};
    GUtTableKey3<int, int, int> mdailygiftTable{Bundled("dailygift")};
    GUtTableKey1<int> mSignPriceTable{Bundled("signinprice")};
    GUtTableKey1<int> mnewguidegiftTable{Bundled("newguidegift")};
    GUtTableKey1<int> mFreeStaminaTable{Bundled("free_stamina")};
    GUtTableKey1<int> mTraceBackGift{Bundled("TraceBackGift")};
    GUtTableKey1<int> mTraceBackBuy{Bundled("TraceBackBuy")};
    GUtTableKey1<int> mTraceBackLogin{Bundled("TraceBackLogin")};
    GUtTableKey1<int> mTraceBackCharge{Bundled("TraceBackCharge")};

    // Settings and names
    GUtTableSetting mSettingTable{Bundled("version_setting")};
    GUtTableSetting mBanTextName{Bundled("bantextname")};
    GUtTableKey1List<int> mBanTextTalk{Bundled("bantexttalk")};
    GUtTableKey1List<int> mSystemNameTable{Bundled("system_name")};
    GUtTableKey1<int> mFakePlayerTable{Bundled("FakePlayer")};

    // Tutorial and story
    GUtTableKey1<std::string> mNewGuideStepTable{Bundled("NewGuideStep")};
    GUtTableKey2<int, int> mNewGuideTypeTable{Bundled("NewGuideType")};
    GUtTableKey1List<int> mNewGuideConditionTable{Bundled("NewGuideCondition")};
    GUtTableKey1List<int> mFTutorialTable{Bundled("FTutorial")};
    GUtTableKey1List<int> mFContentTable{Bundled("FContent")};
    GUtTableKey1List<int> mAVGTable2{Bundled("AVG2")};
    GUtTableKey1<int> mAVGModelSetting{Bundled("AVGModelSetting")};
    GUtTableKey1<int> mCutInListTable{Bundled("Cut_in_List")};
};

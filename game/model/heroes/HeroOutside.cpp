#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/OutsideGrowth.h"
#include "game/model/heroes/PowerRates.h"
#include "game/model/heroes/TableMemo.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/net/CJsonValue.h"

namespace {

constexpr int bestStageRank = 3;

/// Only the values above 0.
AttributePoints TeamLevelPoints(int level) {
    static TableMemo<AttributePoints> memo;
    auto& table = TheTables().mTeamPowerAttr;
    return memo.Get(table, {level}, [&] {
        AttributePoints points;
        AttributeColumns{"TeamDef", "TeamAttr"}.Read<AttributePoints>(table.Row(level)).AddPositiveTo(points);
        return points;
    });
}

int PowerOfBonus(const AttributePoints& points) {
    return truncateToInt(PowerRates::FromTable().OfBonus(WithDerived(points)));
}

/// An opponent's formation is worked out into the same place as the player's.
AttributeMap CurrentFormationBonus(bool formation) {
    return formation ? ThePlayer().FormationPVPInfor->adddict : AttributeMap();
}

} // namespace

void Hero::SetOutsideAttributes(const OutsideGrowth& outside) {
    RefreshCachedAttributes();
    m_HeroOtherAddAttribute = outside.AttributesOf(m_iHeroID, m_HeroData.m_eMainAttr);
}

int Hero::SetOutsidePower(const OutsideGrowth& outside) { return m_OtherAddPower = outside.Power(); }

void Hero::GetOtherAddAttrbute(bool formation) {
    OutsideGrowth outside = OutsideGrowth::OfPlayer();
    outside.formationAttributes = CurrentFormationBonus(formation);
    SetOutsideAttributes(outside);
}

int Hero::GetOtherAddPower() { return SetOutsidePower(OutsideGrowth::OfPlayer()); }

void Hero::GetOtherAddAttrbute(int teamLevel, const ValueMap& chessAttributes, const RelicMap& relics,
                               const FetterMap& bonds, bool formation) {
    OutsideGrowth outside{.teamPowerLevel = teamLevel,
                          .relics = relics,
                          .bonds = &bonds,
                          .bondRatePercent = FetterManager::RatePercent(),
                          .formationAttributes = CurrentFormationBonus(formation)};
    for (const auto& [code, value] : chessAttributes)
        outside.chessAttributes[CommonData::GetAttrType(code)] += CJsonValue::Cast<int>(value);
    SetOutsideAttributes(outside);
}

int Hero::GetOtherAddPower(int teamLevel, int chessPower, const RelicMap& relics) {
    return SetOutsidePower({.teamPowerLevel = teamLevel, .chessPower = chessPower, .relics = relics});
}

AttributeMap Hero::GetTeamPowerAttr() { return GetTeamPowerAttr(The<PlayerHeroes>().teamPowerLevel); }

AttributeMap Hero::GetTeamPowerAttr(int level) {
    using enum ItemAttribute;
    const AttributePoints points = TeamLevelPoints(level);
    AttributeMap listed;
    // In the order in which the screens list them.
    for (const ItemAttribute attribute : {Str,
                                          Dex,
                                          Int,
                                          Vit,
                                          HP,
                                          MP,
                                          AD,
                                          AR,
                                          AD_Penetrate,
                                          AD_Crit_Damage,
                                          AP,
                                          MR,
                                          AP_Penetrate,
                                          AP_Crit_Damage,
                                          Crit,
                                          HP_Restore,
                                          MP_Restore,
                                          Buff_Heal,
                                          AD_Life_Steal,
                                          AP_Life_Steal,
                                          AS,
                                          RR,
                                          CD_Reduce,
                                          R_HP_Per_Kill,
                                          R_MP_Per_Kill,
                                          Cost_Reduce,
                                          CR})
        if (points[attribute] != 0) listed[attribute] = points[attribute];
    return listed;
}

int Hero::GetTeamAddPower() { return GetLevelTeamAddPower(The<PlayerHeroes>().teamPowerLevel); }
int Hero::GetLevelTeamAddPower(int level) { return PowerOfBonus(TeamLevelPoints(level)); }

AttributeMap Hero::GetSoulAttr() {
    CommonData& tables = TheTables();
    Player& player = ThePlayer();
    AttributeMap points;
    for (const int id : tables.mDragonSoulLevelTable.GetIDList()) {
        const TableRow soul = tables.mDragonSoulLevelTable.Row(id);
        if (player.GetStageRecordData(soul.Get("LevelID", 0), "Rank") == bestStageRank &&
            tables.IsVersionEnable(soul.Get("Version", "")))
            points[soul.Get("AttrID", ItemAttribute::None)] += soul.Get("AttrValue", 0) / 100;
    }
    return points;
}

int Hero::GetDragonSoulPower() {
    if (!TheTables().IsVersionEnable(VersionControl::DragonSoul)) return 0;
    return PowerOfBonus(AttributePoints(GetSoulAttr()));
}

AttributeMap Hero::GetStampAttr() {
    AttributeMap sums;
    for (const auto& [stamp, bonus] : ThePlayer().growingStampRecord->attributeDict()) AddAttributes(bonus, sums);
    return sums;
}

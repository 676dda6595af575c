#include "game/data/CommonData.h"
#include "game/data/PowerKeys.h"
#include "game/data/formulas/PCTeamPowerManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/rules/CalculateAttr.h"

namespace {

/// The value with what the four main attributes add to it.
int WithMainAttributes(ItemAttribute attribute, int value, EMainAttr main, int STR, int AGI, int INT, int VIT) {
    switch (attribute) {
    case ItemAttribute::AD: return CalculateAttr::CalculateAD(value, main, STR, INT, AGI, VIT);
    case ItemAttribute::AP: return CalculateAttr::CalculateAP(value, main, STR, INT, AGI, VIT);
    case ItemAttribute::AD_Penetrate: return CalculateAttr::CalculateARP(value, AGI, STR, VIT);
    case ItemAttribute::AP_Penetrate: return CalculateAttr::CalculateMRP(value, AGI, INT, VIT);
    case ItemAttribute::Crit: return CalculateAttr::CalculateCRI(value, INT, AGI);
    case ItemAttribute::AR: return truncateToInt(CalculateAttr::CalculateAR(value, STR, INT, VIT, AGI));
    case ItemAttribute::MR: return truncateToInt(CalculateAttr::CalculateMR(value, INT, STR, AGI));
    case ItemAttribute::HP: return CalculateAttr::CalculateHP(value, main, STR, VIT, AGI, INT);
    case ItemAttribute::CR: return CalculateAttr::CalculateCR(value, STR, INT, AGI, VIT);
    default: return value;
    }
}

float HundredthsOf(const Ref<Hero>& hero, ItemAttribute attribute) {
    return hero ? hero->GetOneTypeHeroAttrbute(attribute, true) * 100 : 0;
}

} // namespace

void CommonData::MakeHeroPower() {
    PerHeroSkillPower = mHeroPowerTable.GetValue("Per", "Skill", 1);
    AddHeroSkillPower = mHeroPowerTable.GetValue("ALL", "Skill", 0);
}

float CommonData::GetPowerRate_(std::string_view powerID, std::string_view powerKey) {
    Dictionary<std::string, float>& rates = GetHeroPowerRate.Get(mHeroPowerTable, [](auto&) {})[powerID];
    if (const float* known = rates.find(powerKey)) return *known;

    const TableRow divisors = mHeroPowerTable.Row("Per");
    const float divisor = divisors.Get(powerKey, 1.f);
    if (divisor == 0) divisors.ReportCell(powerKey, "a divisor");
    return rates[powerKey] = divisor == 0 ? 0 : mHeroPowerTable.GetValue(powerID, powerKey, 0.f) / divisor;
}

float CommonData::GetPowerValue(ItemAttribute type, float v, ItemAttribute MainType, std::string_view powerID,
                                std::string_view powerKey) {
    const float power = v * GetPowerRate_(powerID, powerKey);
    return type == MainType ? power + v * GetPowerRate_(powerID, "MainAttr") : power;
}

float CommonData::GetPowerValue(ItemAttribute type, int v, ItemAttribute MainType, std::string_view powerID,
                                std::string_view powerKey) {
    return GetPowerValue(type, v / 100.f, MainType, powerID, powerKey);
}

float CommonData::GetPowerByKey(std::string_view key, const AttributeMap& dict, ItemAttribute mainattr) {
    float power = 0;
    for (const auto& [attribute, powerKey] : powerKeys)
        if (const int* value = dict.find(attribute)) power += GetPowerValue(attribute, *value, mainattr, key, powerKey);
    return power;
}

int CommonData::GetChangePower(AttributeMap& dict, ItemAttribute mainattr, EMainAttr emainattr) {
    const int STR = dict[ItemAttribute::Str], AGI = dict[ItemAttribute::Dex], INT = dict[ItemAttribute::Int],
              VIT = dict[ItemAttribute::Vit];
    for (auto& [attribute, value] : dict) value = WithMainAttributes(attribute, value, emainattr, STR, AGI, INT, VIT);

    int power = 0;
    for (const char* part : {"ATK", "DEF", "HEAL"}) power += truncateToInt(GetPowerByKey(part, dict, mainattr));
    return power;
}

bool CommonData::TryGetPowerRate(int heroPower, int levelPower, int& atkRate, int& defRate) {
    return PCTeamPowerManager::TryGetPowerRate(heroPower, levelPower, atkRate, defRate);
}

int CommonData::GetGoddnessData(int levelIDNormal, int levelIDElit, std::string_view tag) {
    const int normal = mGoddnessTable.GetValue(levelIDNormal, tag, 0);
    return normal < 0 ? normal : std::max(normal, mGoddnessTable.GetValue(levelIDElit, tag, 0));
}

void CommonData::GetFormationAttribute(const Ref<Hero>& mainhero, const Ref<Hero>& sup1, const Ref<Hero>& sup2,
                                       int type, bool enemy) {
    // Another player's heroes come with their additions, which must not be replaced by ours.
    for (const Ref<Hero>& hero : {mainhero, sup1, sup2})
        if (hero && !enemy) hero->GetOtherAddAttrbute(false);

    const TableRow formation = mFormationAttribute.Row(type);
    const auto attribute = [&](const char* label) { return GetAttrType(formation.Get(label, "")); };
    const auto rate = [&](const char* label) { return formation.Get(label, 0) / 100.f; };
    AttributeMap bonus;
    CaculateFormationAttrOneHero(attribute("MainAttribute1"), mainhero, rate("MainRate1"), bonus);
    CaculateFormationAttrOneHero(attribute("MainAttribute2"), mainhero, rate("MainRate2"), bonus);
    CaculateFormationAttrTwoHero(attribute("SupAttribute1"), sup1, sup2, rate("SupRate1"), bonus);
    CaculateFormationAttrTwoHero(attribute("SupAttribute2"), sup1, sup2, rate("SupRate2"), bonus);
    ThePlayer().FormationPVPInfor->adddict = std::move(bonus);
}

void CommonData::CaculateFormationAttrOneHero(ItemAttribute t, const Ref<Hero>& h, float r, AttributeMap& dict) {
    dict[t] += roundHalfToEven(roundHalfToEven(HundredthsOf(h, t)) * r);
}

void CommonData::CaculateFormationAttrTwoHero(ItemAttribute t, const Ref<Hero>& h1, const Ref<Hero>& h2, float r,
                                              AttributeMap& dict) {
    dict[t] += roundHalfToEven(HundredthsOf(h1, t) * r) + roundHalfToEven(HundredthsOf(h2, t) * r);
}

#include "game/data/CommonData.h"
#include "game/data/formulas/PCTeamPowerManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/worth/AccountWorth.h"
#include "game/worth/PowerKeys.h"
#include "game/worth/PowerRates.h"

namespace {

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

    return rates[powerKey] = PowerRate(*this, powerID, powerKey);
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

// Only derived attributes carry power, so a main attribute has no say.
int CommonData::GetChangePower(AttributeMap& dict, ItemAttribute /*mainattr*/, EMainAttr /*emainattr*/) {
    for (const ItemAttribute attribute : mainAttributes) dict.tryAdd(attribute, 0);
    return AccountWorth::PowerOfHundredths(*this, dict);
}

bool CommonData::TryGetPowerRate(int heroPower, int levelPower, int& atkRate, int& defRate) {
    return PCTeamPowerManager::TryGetPowerRate(heroPower, levelPower, atkRate, defRate);
}

int CommonData::GetGoddnessData(int levelIDNormal, int levelIDElit, std::string_view tag) {
    const int normal = mGoddnessTable.GetValue(levelIDNormal, tag, 0);
    return normal < 0 ? normal : std::max(normal, mGoddnessTable.GetValue(levelIDElit, tag, 0));
}

void CommonData::GetFormationAttribute(const Ref<Hero>& mainhero, const Ref<Hero>& sup1, const Ref<Hero>& sup2,
                                       int type, bool /*enemy*/) {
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

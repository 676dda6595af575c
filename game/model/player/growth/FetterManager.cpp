#include "game/model/player/growth/FetterManager.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Materials.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/net/CJsonValue.h"
#include "game/worth/AccountWorth.h"

DESCRIBE(Fetter, HeroID, Rank, Level, Equip)
DESCRIBE(FetterManager, FetterRecord, heroIDList, FetterIDList, LevelsList, isNeedSend)

namespace {

std::span<const Ref<Fetter>> BondsOf(const FetterMap& record, int mainHeroID) {
    const List<Ref<Fetter>>* bonds = record.find(mainHeroID);
    return bonds ? std::span(*bonds) : std::span<const Ref<Fetter>>();
}

int BondHundredths(float pointsPerLevel, int level, float ratePercent) {
    return roundHalfToEven(pointsPerLevel * (ratePercent * 0.01f) * 100.f * static_cast<float>(level));
}

} // namespace

FetterMap FetterManager::ParseRecord(const Value& entries) {
    FetterMap record;
    for (const Value& element : CJsonValue::GetList(entries)) {
        const auto entry = CJsonValue::CreateFromObject(element);
        if (!entry.Contains("MainHeroID") || !entry.Contains("FetterHeroID")) {
            logError("A bond doesn't name its heroes: ", toJson(element));
            continue;
        }
        record[entry.Get<int>("MainHeroID")].add(make<Fetter>(entry.Get<int>("FetterHeroID"), entry.Get("Rank", 0),
                                                              entry.Get("Level", 1), entry.Get<int>("Equip") != 0));
    }
    return record;
}

int FetterManager::getRankCondition(int mainHeroID, int fetterHeroID, int rank) {
    auto& conditions = TheTables().mFetterRankCondition;
    return conditions.GetValue(mainHeroID, fetterHeroID, rank, "FetterConditionParameter", 0);
}

int FetterManager::getRankMatID(int mainHeroID, int fetterHeroID, int rank) {
    return TheTables().mFetterRankCondition.GetValue(mainHeroID, fetterHeroID, rank, "FetterMatID", 0);
}

List<Ref<Item>> FetterManager::getMatList(int mainHeroID, int fetterHeroID, int rank) {
    const int materialID = getRankMatID(mainHeroID, fetterHeroID, rank);
    return MaterialsOf(TheTables().mFetterMat.GetDataList(materialID), "Mat", "MatCount");
}

bool FetterManager::CanRankUp(int mainHeroID, int fetterHeroID, int rank, int fetterHeroStar) {
    return fetterHeroStar >= getRankCondition(mainHeroID, fetterHeroID, rank) &&
           The<PlayerBag>().checkItemList(getMatList(mainHeroID, fetterHeroID, rank));
}

int FetterManager::getLevelCost(int level) { return TheTables().mFetterCost.GetValue(level, "Cost", 0); }

bool FetterManager::CanLevelUp(int level) { return level < ThePlayer().Level(); }

bool FetterManager::checkCanEquip(int mainHeroID) const {
    if (!FetterRecord.contains(mainHeroID)) return true;
    int equipped = 0;
    for (const Ref<Fetter>& bond : BondsOf(FetterRecord, mainHeroID)) equipped += bond->Equip;
    return equipped < TheTables().GetSettingInt("MaxFetterEquip");
}

void FetterManager::Equip(int mainHeroID, int fetterHeroID, const Action& onFinish) {
    SetEquipped(mainHeroID, fetterHeroID, true);
    onFinish.callIfSet();
}

void FetterManager::UnEquip(int mainHeroID, int fetterHeroID, const Action& onFinish) {
    SetEquipped(mainHeroID, fetterHeroID, false);
    onFinish.callIfSet();
}

void FetterManager::SetEquipped(int mainHeroID, int fetterHeroID, bool equipped) {
    for (const Ref<Fetter>& bond : BondsOf(FetterRecord, mainHeroID))
        if (bond->HeroID == fetterHeroID) bond->Equip = equipped;
}

Ref<Fetter> FetterManager::FindBond(int mainHeroID, int fetterHeroID) const {
    for (const Ref<Fetter>& bond : BondsOf(FetterRecord, mainHeroID))
        if (bond->HeroID == fetterHeroID) return bond;
    return nullptr;
}

std::array<int, 2> FetterManager::EquippedPair(int mainHeroID) const {
    std::array<int, 2> pair{};
    std::size_t found = 0;
    for (const Ref<Fetter>& bond : BondsOf(FetterRecord, mainHeroID))
        if (bond->Equip && found < pair.size()) pair[found++] = bond->HeroID;
    return pair;
}

int FetterManager::getFetterPower(int mainHeroID) const {
    return FetterRecord.contains(mainHeroID) ? getFetterPower(mainHeroID, FetterRecord, RatePercent()) : 0;
}

int FetterManager::getFetterPower(int mainHeroID, const FetterMap& record, float ratePercent) {
    int power = 0;
    for (const Ref<Fetter>& bond : BondsOf(record, mainHeroID))
        power += AccountWorth::PowerOfBond(TheTables(), mainHeroID, bond->HeroID, bond->Level, ratePercent);
    return power;
}

void FetterManager::getFetterAttribute(int mainHeroID, AttributeMap& dict) const {
    getFetterAttribute(mainHeroID, FetterRecord, RatePercent(), dict);
}

void FetterManager::getFetterAttribute(int mainHeroID, const FetterMap& record, float ratePercent, AttributeMap& dict) {
    CommonData& tables = TheTables();
    for (const Ref<Fetter>& bond : BondsOf(record, mainHeroID)) {
        if (!bond->Equip) continue;
        const TableRow effect = tables.mFetterEffect.Row(mainHeroID, bond->HeroID);
        dict[tables.GetAttrType(effect.Get("FetterType", ""))] +=
            BondHundredths(effect.Get("FetterAbility", 0.f), bond->Level, ratePercent);
    }
}

float FetterManager::RatePercent() { return ThePlayer().GetVIPService<float>("FatterRate"); }

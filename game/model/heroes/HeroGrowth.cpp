#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerWallet.h"

namespace {

/// 0 for a level that can't be left.
int ExpOfHeroLevel(int level) { return std::max(0, TheTables().mHeroExpTable.GetValue(level, "EXP", 0)); }

/// The last entry serves every higher star.
template<class T> T CostAtStar(const List<T>& costs, int star) {
    return costs.empty() ? 0 : costs[std::clamp(star, 0, costs.size() - 1)];
}

} // namespace

int Hero::MaxExp() const { return ExpOfHeroLevel(m_iLevel); }

bool Hero::AddExp(int exp, int maxLevel) {
    if (m_iLevel >= maxLevel || MaxExp() == 0) return false;
    int levelsGained, levelExp;
    CalculateExp(m_iLevel, m_iEXP, exp, levelsGained, m_iEXP, levelExp);
    m_iLevel += levelsGained;
    if (levelsGained > 0) {
        Badges::Announce(UpdateHintType::eHeroAttr);
        RefreshPower();
    }
    return true;
}

void Hero::CalculateExp(int level, int exp, int add, int& levelsGained, int& newExp, int& levelExp) {
    levelsGained = 0;
    levelExp = ExpOfHeroLevel(level);
    std::int64_t total = levelExp == 0 ? exp : std::int64_t{exp} + add;
    while (levelExp != 0 && total >= levelExp) {
        const int nextExp = ExpOfHeroLevel(level + levelsGained + 1);
        if (nextExp == 0) {
            total = levelExp;
        } else {
            total -= levelExp;
            ++levelsGained;
        }
        levelExp = nextExp;
    }
    newExp = static_cast<int>(total);
}

int Hero::MaxRank() const { return TheTables().mHeroAttributeTable.GetIDCount(m_iHeroID); }

bool Hero::IsRankUp() const { return std::ranges::all_of(m_listEquipment, &Equipment::m_bEquip); }

void Hero::PayRankUpCost() const {
    Player& player = ThePlayer();
    for (int slot = 0; slot < HeroEquipment::EQUIPMENT_COUNT; ++slot) {
        const int item = m_HeroEquipment.m_iItemID[slot], amount = m_HeroEquipment.m_iItemCost[slot];
        if (item != 0 && amount != 0) player.DeleteItem(item, amount, true);
    }
    The<PlayerWallet>().SpendMoney(EMoney::eCoin, m_HeroEquipment.m_iCost);
}

void Hero::RankUp(int rank) {
    m_iRank = rank;
    for (Equipment& slot : m_listEquipment) slot = {.m_iLevel = slot.m_iLevel};
    Init_();
}

void Hero::StarUp(int star) {
    m_iStar = star;
    Init_();
}

int Hero::GetStarUpCost(int star) { return CostAtStar(TheTables().HeroStarUpCost, star); }
unsigned Hero::GetStarUpCostMoney(int star) { return CostAtStar(TheTables().HeroStarUpCostMoney, star); }

int Hero::GetUsedSoulItem(int star) {
    const List<int>& costs = TheTables().HeroStarUpCost;
    int used = 0;
    for (int step = 0; step < std::min(star, costs.size()); ++step) used += costs[step];
    return used;
}

int Hero::GetSummonCost() const {
    const int startStar = m_HeroData.m_iStartStar;
    return startStar < TheTables().HeroStarUpCost.size() ? GetUsedSoulItem(startStar) : 0;
}

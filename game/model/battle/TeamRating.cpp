#include "game/model/battle/TeamRating.h"

#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"

namespace {

bool IsAgainstHeroes(Game::BattleType type) {
    using enum Game::BattleType;
    return List{PVP, ARAM, PVP2, PVP3, Mine, PVP4, ARAMStory, NationalWars}.contains(type);
}

int PercentOf(int power, int teamPower) {
    if (teamPower == 0) return power == 0 ? 0 : std::numeric_limits<int>::max();
    return truncateToInt(static_cast<float>(power) / static_cast<float>(teamPower) * 100);
}

/// The first row whose "Power" is below the value, or else the last.
TableContent RatingRow(GUtTableKey0List& table, int value) {
    int index = 0;
    while (index + 1 < table.Count() && table.GetValue(index, "Power", 0) >= value) ++index;
    TableContent rating;
    for (const std::string& label : table.GetLabelList()) rating[label] = table.GetValue(index, label, "");
    return rating;
}

} // namespace

TableContent TeamRating::Row(int levelID, Game::BattleType type, int advisedPower, int teamPower) {
    CommonData& tables = TheTables();
    if (const TableRow level = tables.mLevelTable.Row(levelID); level.Get("NoLevelPowerCheck", 0) != 0)
        return {{"Rate", level.Get("LevelPowerRate", "100")}, {"Color", "FFFFFF"}};
    if (IsAgainstHeroes(type)) return RatingRow(tables.mpvpPower, PercentOf(advisedPower, teamPower));
    const bool isExpedition = type == Game::BattleType::Expedition;
    return RatingRow(isExpedition ? tables.mexpeditionPower : tables.mlevelPower, advisedPower - teamPower);
}

bool TeamRating::IsTooWeak(int levelID, int teamPower) {
    constexpr int unchanged = 100;
    const TableContent row =
        Row(levelID, BattleInfo::getLevelBattleType(levelID), BattleInfo::getLevelPower(levelID), teamPower);
    return parseInt(row.valueOr("Rate")).value_or(unchanged) > unchanged;
}

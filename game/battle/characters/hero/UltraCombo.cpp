#include "game/battle/characters/hero/UltraCombo.h"

#include "engine/core/types/Json.h"
#include "game/data/CommonData.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

float ReadGaugeSetting(std::string_view label) {
    const std::optional<float> number = parseFloat(TheTables().GetUltraComboData(label));
    if (number && std::isfinite(*number)) return *number;
    DebugFight::LogError("Loading UltraCombo error!");
    return 0;
}

/// Empty unless the text is a list of numbers above 0.
List<int> ReadMaxima(std::string_view json) {
    const Result<Value> parsed = parseJson(json);
    if (!parsed || !parsed->isList()) return {};
    List<int> maxima;
    for (const Value& entry : parsed->list())
        if (maxima.add(truncateToInt(entry.toNumber().value_or(0))) <= 0) return {};
    return maxima;
}

} // namespace

void UltraCombo::Init() {
    UCP_MaxAmounts = ReadMaxima(TheTables().GetUltraComboData("UCP_Max"));
    if (UCP_MaxAmounts.empty()) DebugFight::LogError("UC_setting: \"UCP_Max\" is no list of numbers above 0.");
    MP_ChargingUCP = ReadGaugeSetting("MP_ChargingUCP");
    NA_ChargingUCP = ReadGaugeSetting("NA_ChargingUCP");
    QC_ChargingUCP = ReadGaugeSetting("QC_ChargingUCP");
    HP_ChargingUCP = ReadGaugeSetting("HP_ChargingUCP");
    Object_ChargingUCP = ReadGaugeSetting("Object_ChargingUCP");
    Addition_ChargingUCP_Time = ReadGaugeSetting("Addition_ChargingUCP_Time");
    Addition_ChargingUCP_Rate = ReadGaugeSetting("Addition_ChargingUCP_Rate");
    QC_ChargingMPP = ReadGaugeSetting("QC_ChargingMPP");
}

int UltraCombo::GetUltraComboMaxAmount(int index) const {
    return UCP_MaxAmounts.empty() ? firstMaximum : UCP_MaxAmounts[std::clamp(index, 0, UCP_MaxAmounts.size() - 1)];
}

#include "game/lobby/town/LobbyTuning.h"

#include "game/data/CommonData.h"

namespace {

void ReadTuningList(std::string_view label, std::span<float> slots) {
    const List<float> items = TheTables().GetSettingList<float>(label);
    std::ranges::copy_n(items.begin(), std::min<int>(items.size(), slots.size()), slots.begin());
}

} // namespace

LobbyTuning LobbyTuning::FromSettings() {
    const CommonData& data = TheTables();
    LobbyTuning tuning;
    tuning.AutoMoveSpeedMultiple = data.GetSettingFloat("LobbySpeed", tuning.AutoMoveSpeedMultiple);
    ReadTuningList("LobbyChangeBehaviorTime", tuning.lobbyChangeBehaviorTime);
    ReadTuningList("LobbyStayTime", tuning.lobbyStayTime);
    ReadTuningList("LobbyChangeSceneWaitTime", tuning.lobbyChangeSceneWaitTime);
    ReadTuningList("LobbyChangeRandomBehavior", tuning.lobbyChangeRandomBehavior);
    tuning.lobbyChangeScene = data.GetSettingFloat("LobbyChangeScene", tuning.lobbyChangeScene);
    tuning.NPCFontSize = data.GetSettingInt("LobbyNPCFontSize", tuning.NPCFontSize);
    tuning.NPCFontOffsetY = data.GetSettingFloat("LobbyNPCFontOffsetY", tuning.NPCFontOffsetY);
    return tuning;
}

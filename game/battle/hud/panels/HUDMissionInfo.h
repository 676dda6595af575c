#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The bar that tells the mission, and what has been picked up.
// Unfinished: all but what the hub and the rounds ask.
class HUDMissionInfo : public Component {
public:
    /// `type` is 0 for the mission, 1 for a message and 2 for a minor line.
    void ShowMission(std::string_view text, float seconds, int type, bool front, bool now, bool clear, int quality);
    void ShowMission2(std::string_view text, float seconds);
    void SetGoblinMission(bool yes);
    const List<Ref<Panel>>& Panels();
};

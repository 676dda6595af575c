#pragma once
#include "game/data/bsc/BscData.h"

namespace engine {
class ClipEvent;
}

/// Reads the animation events from JSON and keeps every take by its key.
///
///     {"blade_attack1": {"Take": "blade_attack1", "Hit": [{"frame": 0.3, "IP1": 10, "FP5": 2.5}]}}
///
/// A clip's event names its record by the take's key and one integer: see `CreatIntParameter`.
class BscDataParser : public Object {
public:
    static constexpr int intParameterMultiplier = 1000;

    /// Adds the takes of a text. Of two with one key the first stays; one with a bad value is logged and left out.
    /// False when the text is no JSON object or a take was bad. `fileName` is for messages.
    bool ParseJson(std::string_view json, std::string_view fileName);
    void ClearAll() { mFullDataList.clear(); }

    /// The integer of the event for record `j` of list `i`.
    static int CreatIntParameter(int i, int j) { return i * intParameterMultiplier + j; }
    /// The record of an event; a missing one is logged, and an empty record stands in for it.
    Ref<BscFrameData> GetBscFrameData(const ClipEvent& evt) const;
    Ref<BscFrameData> GetBscFrameData(std::string_view takeKey, int intParameter) const;

    /// Reads one member of a record. False for a bad value or parameter number; unknown names are ignored.
    static bool ParseFrameData_(std::string_view strVar, std::string_view strValue, BscFrameData& data, bool isFlyItem);

    Dictionary<std::string, Ref<BscFullData>> mFullDataList;
};

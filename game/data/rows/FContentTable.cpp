/*
 * Reads one scripted task and stores its second argument in the field that fits the task. `eTask`
 * and `TaskArg` must be set first, because `CtrlValue` and `CtrlActor` derive the kind from them.
 */
#include "game/data/rows/FContentTable.h"

#include "game/data/CommonData.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

// A new kind of task that takes a position or angles must be added here, or its `vector` stays
// zero.
bool TakesAVector(const FContentTable& task) {
    using enum FContentTable::ECtrlActor;
    return task.eTask == FContentTable::ETask::Walk || task.CtrlValue() == FContentTable::ECtrlValueType::Shift ||
           List{SetPosition, SetRotation, MoveTo}.contains(task.CtrlActor());
}

} // namespace

FContentTable::FContentTable(int id, int rowIndex) : ID(id) {
    const TableRow row = TheTables().mFContentTable.Row(id, rowIndex);
    eTask = row.Get("Task", ETask::None);
    TaskArg = row.Get("TaskArg", 0);

    const std::string second = row.Get("TaskArg2", "");
    if (second.empty()) return;
    if (eTask == ETask::PressBtn || CtrlValue() == ECtrlValueType::WaitTime) TaskArg2 = row.Get("TaskArg2", 0);
    else if (CtrlActor() == ECtrlActor::SetActorName) localizationID = second;
    else if (TakesAVector(*this)) vector = Decode(second);
}

Vec3 FContentTable::Decode(std::string_view text) {
    if (const List<std::string> parts = split(text, ";"); parts.size() == 3) {
        const std::optional<float> x = parseFloat(parts[0]), y = parseFloat(parts[1]), z = parseFloat(parts[2]);
        // All three parts must parse: "1;0;-2.5" gives (1, 0, -2.5), while "1;x;2" gives zero.
        if (x && y && z) return {*x, *y, *z};
    }
    DebugFight::LogError("Walk's TaskArg2 can't decode.");
    return {};
}

#include "server/Locks.h"

#include "game/data/VersionControl.h"
#include "server/Ledger.h"
#include "server/Tables.h"

namespace server {

bool isFeatureOpen(Call& call, std::string_view feature) {
    const TableRow lock = tables().mSystemOpenLevelTable.Row(feature);
    const int stage = lock.Get("Stage", 0);
    return playerLevel(call) >= lock.Get("Level", 0) && (stage <= 0 || partOf(call, "stages").has(concat(stage)));
}

void requireOpen(Call& call, std::string_view feature) {
    if (!isFeatureOpen(call, feature)) refuse(notAllowed);
}

bool isSwitchedOn(const Call& call, int id) {
    using enum VersionControl;
    constexpr VersionControl off[]{SkipTutorial, DebugInfo, ReviewIgnore, BindBeforeBuy, Loading_KR, RuvoCard};
    const Value& ordered = call.shared("switches").get(concat(id));
    if (!ordered.isNone()) return ordered != 0;
    const bool isListed = id >= static_cast<int>(Gacha) && id <= static_cast<int>(IapRecordsDialogBtn);
    return id == 0 || (isListed && std::ranges::count(off, static_cast<VersionControl>(id)) == 0);
}

} // namespace server

#include "server/Locks.h"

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

} // namespace server

#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::stamps {

namespace {

/// Each stamp has columns of its own, which end in its letter.
constexpr std::string_view stampLetters = "ABCD";

int levelOf(Call& call, int stampId) { return partOf(call, "stamps").get(concat(stampId)).toInteger().value_or(1); }

Value getStamps(Call& call) {
    ValueMap stamps;
    for (int id = 0; id < std::ssize(stampLetters); ++id)
        stamps[concat(id)] = ValueMap{{"buildID", id}, {"level", levelOf(call, id)}};
    return ValueMap{{"record", stamps}};
}

Value upgradeStamp(Call& call) {
    requireOpen(call, "Goddess");
    const int id = call.integer("BuildID"), level = levelOf(call, id);
    if (id < 0 || id >= std::ssize(stampLetters) || level >= setting("MaxLevel")) refuse(notAllowed);
    const int materialSet = tables().mGrowStampMain.GetValue(level, concat("material_id_", stampLetters[id]), 0);
    for (const TableRow& material : tables().mGrowStampMaterial.GetDataList(materialSet))
        take(call, material.Get("ItemID", 0), material.Get("Count", 0));
    partOf(call, "stamps")[concat(id)] = level + 1;
    return ValueMap();
}

const Routes routes{{"stamp/getStamp", getStamps}, {"stamp/upgradeStamp", upgradeStamp}};

} // namespace

} // namespace server::stamps

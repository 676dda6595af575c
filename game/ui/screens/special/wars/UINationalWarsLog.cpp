#include "game/ui/screens/special/wars/UINationalWarsLog.h"

#include "game/model/player/Player.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/ui/framework/lists/EntryList.h"

DESCRIBE(NationalWarsLogSlot)
DESCRIBE(UINationalWarsLog, Fights)

void NationalWarsLogSlot::Init(const PlaceLog& fight) { Show(fight, NationalWarsPlace::NameOf(fight.PlaceID)); }

void UINationalWarsLog::Initialize() {
    Fights->Show<NationalWarsLogSlot>(ThePlayer().nationalWarsManager->placeLogList,
                                      [](NationalWarsLogSlot& row, const Ref<PlaceLog>& fight) { row.Init(*fight); });
}

#include "game/lobby/screen/LobbyActivityButtons.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/LobbynewButton.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/player/Player.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/session/Main.h"

DESCRIBE(LobbyActivityButtons, TopButtonGroup, ("private"), lobbyNewBtnList)

namespace {

bool IsBuiltIn(const ActivityQuestMain& activity) { return activity.mainID == ActivityQuestRecord::builtInID; }

bool IsEventOver(const ActivityQuestMain& activity) {
    return IsBuiltIn(activity) ? activity.activityQuestSubList.empty() : activity.IsTimeOver();
}

bool HasOpenPage(const ActivityQuestMain& activity) {
    return !IsBuiltIn(activity) ||
           std::ranges::any_of(activity.activityQuestSubList, [](const auto& page) { return page->IsUnlocked(); });
}

bool HasChargePage(const ActivityQuestMain& activity) {
    const auto& pages = activity.activityQuestSubList;
    return IsBuiltIn(activity) && pages.hasIndex(LobbynewButton::chargePage) &&
           pages[LobbynewButton::chargePage]->IsUnlocked();
}

} // namespace

void LobbyActivityButtons::SetActivityButton() {
    for (const Ref<LobbynewButton>& button : std::exchange(lobbyNewBtnList, {})) button->object().destroyNow();
    ActivityQuestRecord& record = *ThePlayer().activityQuestRecord;
    for (const Ref<ActivityQuestMain>& activity : record.ActivityQuestMap.values()) {
        if (IsEventOver(*activity)) record.ActivityQuestMap.erase(activity->mainID);
        else if (HasOpenPage(*activity)) AddQuestButtons(activity);
    }
    record.SortActivityQuestMap();
    for (const Ref<Activity>& festival :
         Main::Instance()->ActivityManager->GetActivityList(ActivityList::Festival, 0, 0))
        AddButton()->SettingUI(festival);
    TopButtonGroup->arrange();
}

void LobbyActivityButtons::AddQuestButtons(const Ref<ActivityQuestMain>& activity) {
    AddButton()->SettingUI(activity, false);
    if (TheTables().IsVersionEnable(VersionControl::ChargeActivityLobbyButton) && HasChargePage(*activity))
        AddButton()->SettingUI(activity, true);
}

Ref<LobbynewButton> LobbyActivityButtons::AddButton() {
    lobbyNewBtnList.add(instantiate(LobbynewButton::Path, &TopButtonGroup->object())->get<LobbynewButton>());
    return lobbyNewBtnList.back();
}

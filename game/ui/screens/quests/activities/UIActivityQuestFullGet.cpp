#include "game/ui/screens/quests/activities/UIActivityQuestFullGet.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIActivityQuestFullGet, now, nowget, nextget, nowphase, nextphase, endtimeLabel, PhaseBar, itemP, getBtn,
         finishActivityQuestPhase, ("private"), thismain, EndTime)

void UIActivityQuestFullGet::Init(const Ref<ActivityQuestMain>& main, std::optional<DateTime> endTime) {
    thismain = main;
    EndTime = endTime.value_or(DateTime::latest());
    // All phases pay in the same item.
    const List<Ref<Item>>& reward = main->phaseRewardList.at(main->phaseList[0]);
    itemP->SetItem(reward.valueOr(0), true, ItemSlotType::Info, true);
    RefreshUI();
}

void UIActivityQuestFullGet::RefreshUI() {
    const auto phases = ThePlayer().activityQuestRecord->PhasesOf(*thismain);
    const auto text = Translations::text;
    now->setText(concat(text("UI220006"), phases.doneCount, '/', thismain->questCount));
    nowphase->setText(concat(text("UI220010"), phases.percent, '%'));
    nowget->setText(concat(text("UI220007"), phases.amountNow));
    PhaseBar->setValue(phases.percent / 100.f);
    const bool hasNext = phases.nextPhase != 0;
    nextphase->setText(hasNext ? concat(text("UI220009"), phases.nextPhase, '%') : "");
    nextget->setText(hasNext ? concat(text("UI220008"), phases.amountAtNext) : "");
    updateTime();
}

void UIActivityQuestFullGet::updateTime() {
    endtimeLabel->setText(EndTime == DateTime::latest() ? "" : TimeLeftText(EndTime - ServerClock::ServerTime()));
}

void UIActivityQuestFullGet::finishActivityQuestPhase() {
    ActivityQuestRecord& record = *ThePlayer().activityQuestRecord;
    if (EndTime <= ServerClock::ServerTime()) TheWindows().ShowAlertKey("UI220017");
    else if (record.PhasesOf(*thismain).amountNow < 1) TheWindows().ShowAlertKey("UI220015");
    else record.CollectPhases(*thismain, {this, &LiveWindow::Redraw});
}

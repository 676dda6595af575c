#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/ui/screens/quests/LiveWindow.h"

class ActivityQuestMain;
class ItemSlot;

/// The phases of an activity: a reward for each share of its quests that is done. One button collects all that are
/// reached.
class UIActivityQuestFullGet : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ActivityQuest/UIActivityQuestFullGet";

    void Init(const Ref<ActivityQuestMain>& main, std::optional<DateTime> endTime);
    void RefreshUI() override;

    Ref<Label> now, nowget, nextget, nowphase, nextphase, endtimeLabel;
    Ref<Slider> PhaseBar;
    Ref<ItemSlot> itemP;
    Ref<Button> getBtn;

private:
    static const Type description;

    void updateTime() override;
    void finishActivityQuestPhase();

    Ref<ActivityQuestMain> thismain;
    DateTime EndTime = DateTime::latest();
};

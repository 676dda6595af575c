#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/model/HintTypes.h"

class Activity;
class ActivityQuestMain;
class CUIHint;

/// The lobby's button for one running event: an activity with quests, or a festival with stages of its own.
class LobbynewButton : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/LobbynewButton";
    /// The top-up variant leads to this page of its activity, so the activity must have it.
    static constexpr int chargePage = 2;

    void SettingUI(const Ref<ActivityQuestMain>& aqm, bool isChargeBtn);
    void SettingUI(const Ref<Activity>& act);
    /// Lights the badge when a reward waits. With a `type`, the badges of that kind hear of it too.
    void setNotify(const Ref<ActivityQuestMain>& aqm, HintType type);
    /// Whether the festival with that group of levels has plays left today.
    static bool getFestivalHint(int param);

    Ref<Button> main_Btn;
    Ref<Picture> main_Sprite;
    Ref<Label> main_Text;
    Ref<CUIHint> Notify;

    /// One of the two is set.
    Ref<ActivityQuestMain> AQM;
    Ref<Activity> Act;

private:
    static const Type description;

    void Show(const std::string& icon, const std::string& caption, const Action& onClick);
    void OpenFestival();
};

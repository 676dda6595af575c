#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ActivityQuest;
class Quest;

/// One line of the mission guide: what to do, and how far the player has got.
class LobbyMissionStrip : public Component {
public:
    /// Shows it. `Progress` may be empty.
    void SetMissionTarget(const std::string& Name, const std::string& Progress, bool bFinish, const Action& onTap);

    Ref<Button> button;
    Ref<Label> Text;
    /// Grows with the text, and is the button's touch area.
    Ref<Sprite> Plate;
    /// On show while the reward waits.
    Ref<SceneObject> Finished;

private:
    static const Type description;

    void whenCreated() override;

    Action m_onTap;
};

/// Tells the player what to do next, and takes them there: to the screen where it is done or, once it is, to its
/// reward. While the newcomers' chain of quests lasts it is shown alone; after it, the most urgent daily mission and
/// the most urgent ordinary one.
class LobbyMissionGuide : public Component {
public:
    /// With `ResetAll` it chooses the missions anew; without, it shows the progress of the same ones.
    void MissionDirect(bool ResetAll);

    Ref<LobbyMissionStrip> MissionNewGuide, MissionTargetDaily, MissionTargetNormal;
    Ref<Label> MissionNewGuideTitle;
    /// Closes the gap that a hidden strip leaves.
    Ref<GridLayout> Strips;

private:
    static const Type description;

    void ChooseMissions();
    void ShowNewcomerQuest(const Ref<ActivityQuest>& quest);
    static void ShowMission(LobbyMissionStrip& strip, const Ref<Quest>& quest);

    Ref<Quest> m_daily, m_normal;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class HUDMessageBar;

/// The HUD's passing texts. They wait their turn for one of two bars: missions, and after them the newest
/// minor text, for `MissionMsg`; what has been picked up for `DropMsg`.
class HUDMissionInfo : public Component {
public:
    /// The kinds of text.
    enum : int { Mission, Message, Minor };

    /// For a mission: `front` puts it before those that wait, `now` shows it at once, and `clear` drops those that
    /// wait. A minor text is shown at once with `now`, if nothing waits. Only a message has a quality.
    void ShowMission(std::string_view text, float seconds, int type = Mission, bool front = false, bool now = false,
                     bool clear = false, int quality = -1);
    /// A mission's text is up or waits. What is shown again and again should leave the player the time to read it.
    bool IsTellingMission() const { return missionSeconds > 0 || !m_liMissionMsgs.empty(); }
    /// At once, and large.
    void ShowMission2(std::string_view text, float seconds);
    /// While the treasure goblin is out, its notice comes again and again.
    void SetGoblinMission(bool yes);
    /// Drops the messages that wait.
    void Stop() { m_liMsgs.clear(); }
    const List<Ref<Panel>>& Panels();

    Ref<HUDMessageBar> MissionMsg, DropMsg;

private:
    struct MsgTask {
        std::string m_sMsg;
        float m_fRemainTime = 0;
        int m_iQuality = -1;
        bool isGoblinNotice = false;
    };
    static const Type description;

    void update() override;

    void ShowNextMission();
    void ShowMission_(std::string_view text, float seconds);

    List<Ref<Panel>> _panels;
    List<MsgTask> m_liMsgs, m_liMissionMsgs;
    std::optional<MsgTask> minorMsg;
    /// Minor texts don't cut in during the first seconds, or in the frame in which a mission has come up.
    float _fWaitSeconds = 2;
    bool bDontReplace = true;
    /// How long the mission's text has left.
    float missionSeconds = 0;
    bool goblinMission = false;
    /// The end of a run of repeated battles is told once.
    bool wasRepeating = false, hasToldOfRepeatEnd = false;
};

#pragma once
#include "game/model/HintTypes.h"
#include "game/model/player/FrameMemo.h"
#include "game/model/player/PlayerTopic.h"

/// The conditions of the red dots for quests, modes and the guild. They read the present state and send nothing.
class PlayerHints : public PlayerTopic<PlayerHints> {
public:
    /// A finished quest of that kind waits for its reward.
    bool IsNormalQuestHint(bool refresh);
    bool IsDailyQuestHint(bool refresh, bool skipActivityPoints = false);
    bool IsPvPQuestHint(bool refresh);
    /// Any of the three, after a refresh. Computed once a frame: a later change reaches the badges in the next.
    bool IsQuestHint();
    bool IsQuestHintNoRefresh();
    /// A finished skin quest waits. Computed with `IsQuestHint`, once a frame.
    bool IsSkinHint();

    bool IsAramHint() const;
    bool IsFormationHint() const;
    bool IsEndlessHint() const;
    bool IsChessBoardHint() const;
    bool IsRelicHint();

    bool IsGuildInstance() const;
    bool IsGuildGift() const;
    bool IsMercenaryHint() const;
    /// Requests for souls light no badge.
    static bool IsGuildBegging() { return false; }

    /// Notes that the player has looked. The marker of most kinds is their name: "eHero".
    void UpdateHintColor(HintType type, const std::string& marker);
    /// True when the kind's badge is to stay quiet, because the player has looked.
    bool CheckHintColor(HintType type) const;

    /// The state of a menu's badges as one number.
    int getquestkey();
    int getpvpkey() const;
    int getLegionkey();
    int getGuildkey() const;

    bool QuestHint = false; ///< the last result of `IsQuestHint`
    Dictionary<HintType, std::string> HintColor;

protected:
    /// Refreshes the badges whose conditions have changed without anybody's doing.
    void AnnounceHints();

private:
    struct QuestBadges {
        bool quest = false, skin = false;
        friend bool operator==(const QuestBadges&, const QuestBadges&) = default;
    };

    QuestBadges QuestBadgesOfFrame();
    QuestBadges CheckQuestBadges();
    /// A quest of that reset type is finished and unpaid.
    bool HasFinishedQuest(int resetType, bool refresh, bool skipActivityPoints = false);

    FrameMemo<QuestBadges> m_questCheck;
    bool m_hadFormationHint = false;
};

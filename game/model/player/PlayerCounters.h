#pragma once
#include "game/model/player/PlayerTopic.h"

/// What the player has used or bought today. A new day puts all of it back to these values.
struct DailyCounters {
    int stamina_recovery_count = 0;
    int boss_stamina_recovery_count = 0;
    int nationalWars_stamina_recovery_count = 0;
    int skill_point_count = 0;
    int goldHands = 0;
    int gachafree = 0;
    int blackshipfree = 0;
    int ReviveCount = 0;
    int PVPCount = 0;
    int pvpResetCount = 0;
    int pvpResetCDCount = 0;
    int ResetExpeditionCount = 0;
    int endlesscount = 1; ///< resets left
    int endlessbuycount = 0;
    int usedFreeTalk = 0;
};

/// The counters of the profile. The screens and their replies move them.
class PlayerCounters : public DailyCounters, public PlayerTopic<PlayerCounters> {
public:
    /// Anew, in the middle of a session.
    void LoadCounters(const Completion& done);

    int GoldHands() const { return goldHands; }
    void SetGoldHands(int uses) { goldHands = uses; }
    int gachaFree() const { return gachafree; }
    void SetGachaFree(int draws) { gachafree = draws; }
    int blackshipFree() const { return blackshipfree; }
    void SetBlackshipFree(int refreshes) { blackshipfree = refreshes; }
    void SetActiviteValue(unsigned points) { activiteValue = points; }
    void SetPVPValue(unsigned points) { PVPValue = points; }

    unsigned activiteValue = 0; ///< daily activity points
    unsigned PVPValue = 0;      ///< PvP quest points
    int gachaone = 0;           ///< single gem draws

private:
    friend class PlayerProfile;
    Result<> ReadCounters(const CJsonValue& profile);
};

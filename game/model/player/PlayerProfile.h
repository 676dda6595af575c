#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/player/PlayerTopic.h"

/// Who the player is, and their part in the event for those who come back.
class PlayerProfile : public PlayerTopic<PlayerProfile> {
public:
    enum class NameKind { first, later };

    /// Loads the profile with its level, counters, resources and balances. Screens bind `fnUpdateUI` anew afterwards.
    void LoadPlayer(const Completion& done);
    /// True from the first profile reply on.
    bool Initialized() const { return m_initialized; }

    void CreatePlayer(const std::string& playerName, const Completion& done);
    /// A refusal is told to the player and fails `done`.
    void Rename(const std::string& newName, const Completion& done, NameKind kind);

    int ReNameCount() const { return renamecount; }
    void SetReNameCount(int count) { renamecount = count; }
    int PVPHighestRank() const { return pvpHighestRank; }
    void SetPVPHighestRank(int rank) { pvpHighestRank = rank; }

    std::string GuildName() const;
    int OldGuildID() const { return oldguildid; }
    void SetOldGuildID(int guildID) { oldguildid = guildID; }

    /// The server switches `hidevip` over.
    void ToggleHideVIP(const Completion& done);

    std::int64_t id = 0;
    std::int64_t createTimeStamp = 0; ///< Unix seconds
    int gmLevel = 0;
    std::string name;
    int renamecount = 0;
    int oldguildid = 0;
    int pvpHighestRank = 0;
    int IsNewGuide = 0;
    int marqueeIndex = 0; ///< the first player notice that is new
    bool hidevip = false;

    // The returning-player event
    bool traceBackOpen = false;
    DateTime traceBackStartTime; ///< on the server's calendar
    int traceBackLevel = 0;
    int traceBackCharge = 0; ///< `ChargeMoney` at the start
    int traceBackDay = 1;
    bool traceBackReceive = false;
    bool traceBackBuy = false;

private:
    Result<> ReadProfile(const CJsonValue& reply);
    void ReadIdentity(const CJsonValue& reply);
    void ReadTraceBack(const CJsonValue& reply);
    Result<> ReadRename(const CJsonValue& reply, NameKind kind);

    bool m_initialized = false;
};

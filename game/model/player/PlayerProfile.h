#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/LobbyCharacterType.h"
#include "game/model/player/PlayerTopic.h"

/// Who the player is, and what the screens remember about them.
class PlayerProfile : public PlayerTopic<PlayerProfile> {
public:
    enum class NameKind { first, later };
    /// The hero whose picture stands in for a missing avatar.
    static constexpr int defaultIconHero = 10101;

    /// Loads the profile with its level, counters, resources and balances. Screens bind `fnUpdateUI` anew afterwards.
    void LoadPlayer(const Completion& done);
    /// True from the first profile reply on.
    bool Initialized() const { return m_initialized; }

    void CreatePlayer(const std::string& playerName, const Completion& done);
    /// A refusal is told to the player and fails `done`.
    void Rename(const std::string& newName, const Completion& done, NameKind kind);

    std::int64_t AccountID() const { return id; }
    const std::string& Username() const { return name; }
    bool IsGM() const { return gmLevel > 0; }
    int ReNameCount() const { return renamecount; }
    void SetReNameCount(int count) { renamecount = count; }
    int PVPHighestRank() const { return pvpHighestRank; }
    void SetPVPHighestRank(int rank) { pvpHighestRank = rank; }

    /// 0 without a guild.
    int NowGuildID() const;
    std::string GuildName() const;
    int OldGuildID() const { return oldguildid; }
    void SetOldGuildID(int guildID) { oldguildid = guildID; }

    /// The avatar's hero or skin id in decimal; empty when there is none.
    const std::string& IconHero() const { return iconhero; }
    void SetIconHero(std::string heroID) { iconhero = std::move(heroID); }
    int IcontoInt() const;
    /// The name of the avatar's picture.
    std::string GetIcon() const;
    static std::string GetIconByHeroID(int heroID);
    /// Sends `IconHero` to the server; the lobby's character follows. `undo` runs when the server doesn't take it.
    void SaveIcon(const Action& undo = {});
    /// The server switches `hidevip` over.
    void ToggleHideVIP(const Completion& done);

    /// The building at which the lobby puts the player next time, also after a restart.
    void RememberPosition(LobbyCharacterType building);
    LobbyCharacterType SetCharacterPosition() const;
    bool newLobbyTempControl() const { return _newLobbyTempControl; }
    void SetNewLobbyTempControl(bool controls) { _newLobbyTempControl = controls; }

    /// Redraws what shows currencies, stamina, the name or heroes. Whoever changes them raises it.
    Event<void()> fnUpdateUI;

    std::int64_t id = 0;
    std::int64_t createTimeStamp = 0; ///< Unix seconds
    int gmLevel = 0;
    std::string name;
    std::string icon;
    std::string iconhero;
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

    // Kept by the screens
    bool _newLobbyTempControl = false; ///< the lobby screen has set itself up
    bool _newLobbyPvpclick = false;
    bool _guildbegnotify = false;
    int m_iQuestResetType = 0; ///< the quest window's tab
    double keeponlinetime = 0; ///< seconds online today

private:
    Result<> ReadProfile(const CJsonValue& reply);
    void ReadIdentity(const CJsonValue& reply);
    void ReadTraceBack(const CJsonValue& reply);
    Result<> ReadRename(const CJsonValue& reply, NameKind kind);
    void ShowAvatarInLobby();

    bool m_initialized = false;
};

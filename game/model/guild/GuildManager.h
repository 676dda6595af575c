#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The player's guild.
class Guild : public Record {
public:
    /// The record of a player without a guild, from the seconds and the count that the server sends for one.
    static Ref<Guild> Guildless(const CJsonValue& joinTimes);

    void SetState(bool refreshes) { canUpdate = refreshes; }

    int guildid = 0; ///< 0 without a guild
    std::string guildname;
    /// In UTC: when the player may join the old guild again, join any other, and when a new week of changes begins.
    DateTime backoldguild, joinguild, weekguild;
    int guildcount = 0;     ///< the changes of guild that are left this week
    bool canUpdate = false; ///< the guild's window may replace this record with a fresher one
};

/// A player in a guild.
struct GuildMember {
    static constexpr int leaderPost = 0, ordinaryPost = 2;

    std::int64_t account = 0;
    int state = ordinaryPost; ///< the post
    int level = 0;
    std::string name;
};

/// What the player knows of their guild and its instances.
class GuildManager : public Record {
public:
    void LoadGuild(const Completion& onLoaded);
    void LoadGuild(const std::string& connecttext, const Completion& onLoaded);
    /// In the background.
    void GetGuildInstanceList(const Completion& onLoaded);

    /// The player's post; the ordinary one for a player who isn't listed.
    int FindState() const;
    /// 0 for somebody who isn't a member.
    int FindmemberLevel(std::int64_t accountID) const;
    std::string FindMemberName(std::int64_t memberID) const;
    /// The player holds a managing post.
    bool CheckMyState() const { return FindState() < GuildMember::ordinaryPost; }
    /// The player has lost their guild: forgets it, starts the waits for the next, and says so.
    void NotInGuild();
    /// Refreshes the badges that lead to the guild's instances.
    static void RefreshBadges();

    /// Whether an open instance, which the player hasn't looked at today, drops a piece that beats a worn one.
    bool CheckHint(int levelID) const;
    /// Reads `GuildInstanceHint` from the player's local settings.
    void LoadHint();
    /// Makes every instance count as not looked at.
    void ClearHint();

    Ref<Guild> GuildInfor = make<Guild>();
    List<GuildMember> members;
    Dictionary<int, int> GuildInstancelist;     ///< the player's plays, by level
    Dictionary<int, int> GuildInstanceschedule; ///< the guild's progress, for each open level
    Dictionary<int, int> GuildInstanceHint;     ///< 1 for a level whose drops the player has seen
    // What the last battle in an instance has brought: the guild's drops, whether somebody else had finished it first,
    // and the progress before it
    List<int> GuildInstanceItem;
    bool GuildInstaceState = false;
    int OldGuildPoint = 0;
    bool hasDownload = false;

private:
    const GuildMember* FindMember(std::int64_t account) const;
    Result<> ReadGuild(const CJsonValue& reply);
    void LeaveGuild();
    void ReadInstances(const CJsonValue& reply);
    void SaveHint() const;
};

#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// A guild, or with the id 0 the waits of a player who has none. Its times are in UTC, by the server's clock.
class Guild : public Record {
public:
    /// The values of `whocanjoin`.
    enum JoinMode { everybody, onApplication, nobody };

    Guild() = default;
    explicit Guild(const CJsonValue& guild);
    /// From the seconds and the count that the server sends to a player without a guild.
    static Ref<Guild> Guildless(const CJsonValue& joinTimes);
    /// For a window that edits the settings.
    Ref<Guild> Copy() const;

    /// Takes over all but the times and `guildcount`.
    void ReadInfo(const CJsonValue& guild);
    void SetState(bool refreshes) { canUpdate = refreshes; }

    /// How long a player without a guild must wait before joining that one; nothing when there is no wait.
    std::optional<TimeSpan> WaitToJoin(bool isOldGuild, DateTime now) const;

    int guildid = 0;
    std::string guildname;
    std::int64_t creater = 0;
    std::string guildicon; ///< a picture of "Texture/Icon"
    std::string guildrank; ///< the sprite of the frame around it
    std::string post;      ///< the notice, with its banned words masked
    int postguild = 0;     ///< 1: the notice also stands over the guild's chat
    int level = 0;         ///< the lowest that may join
    int whocanjoin = everybody;
    int stamina = 0; ///< pays for instances, icons and frames
    int membercount = 0;
    int giftcount = 0;            ///< the drops that a member may get in a day
    int cutline = 0, giftday = 0; ///< settings that the client only hands back

    /// When the player may join the old guild again, join any other, and when a new week of changes begins.
    DateTime backoldguild, joinguild, weekguild;
    int guildcount = 0;     ///< the changes of guild that are left this week
    DateTime cheerTime;     ///< the end of the guild's inspiration
    DateTime BeggingTime;   ///< from when the player may ask for a soul again
    bool canUpdate = false; ///< the hall may replace this record with a fresher one when it closes

private:
    void ReadTimes(const CJsonValue& times);
};

/// A player in a guild, or one who has applied to it.
struct GuildMember {
    static constexpr int leaderPost = 0, officerPost = 1, ordinaryPost = 2;

    static GuildMember Read(const CJsonValue& member);
    /// The entries of a list from that place on.
    static List<GuildMember> ReadAll(const CJsonValue& list, int first = 0);
    /// The higher posts first, and among equals the higher level.
    static void SortByPost(List<GuildMember>& members);

    std::int64_t account = 0;
    int state = ordinaryPost; ///< the post
    int level = 0;
    std::string name = {};
    std::string icon = {}; ///< a hero's id
    int active = 0;
    int instancecount = 0;
    DateTime alivetime = {}; ///< last seen, in UTC
};

/// A line of the guild's chat, as "guild/getguildtalk" sends it.
struct GuildTalk {
    std::int64_t AccountID;
    int Level, State, Vip, WindID;
    std::string Name, Icon, TalkText;
    DateTime TalkTime;
};

/// An icon or a frame that the guild has bought.
struct GuildIconUse {
    enum Kind { icon, frame };

    static List<GuildIconUse> ReadAll(const CJsonValue& list);
    friend bool operator==(GuildIconUse, GuildIconUse) = default;

    int key; ///< the row of "guildicon" or "guildiconrank"
    int type;
};

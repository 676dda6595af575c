#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// One entry of the chat. The lists share it, so a change shows wherever it is listed.
class TalkData : public Record {
public:
    enum Kind { message, soulRequest, post };
    /// The sender of the lines that repeat a notice of the marquee.
    static constexpr std::int64_t systemAccount = -1;

    /// A message or a request for a soul, from a reply that tells its time in seconds from now.
    TalkData(const CJsonValue& entry, Kind type, bool isGuildTag);
    /// One appearance of an announcement.
    TalkData(std::string title, std::string text, DateTime time);

    bool IsSystemLine() const { return AccountID == systemAccount; }
    bool IsOpenRequest() const { return Type == soulRequest && GiveChipName.empty(); }

    Kind Type;
    bool IsGuildTag = false;
    DateTime TalkTime; ///< in UTC
    std::string TalkText;

    // The sender
    std::int64_t AccountID = 0;
    std::string Name;
    std::string Icon; ///< a hero's id
    int Level = 0, Vip = 0, WingID = 0;
    int State; ///< the post in the player's guild

    // Of a request
    int Gift = 0;             ///< the soul's item
    std::string GiveChipName; ///< who has served it
    bool IsKnownToHaveExpired = false;
};

/// An announcement that repeats itself in the world's chat.
struct TalkPost {
    explicit TalkPost(const CJsonValue& post);

    /// Whether the post rests during that hour of the server's day.
    bool IsQuietAt(int hour) const;
    /// When it has appeared, though not before the `oldestMessage` that the chat holds, and a hundred times at most.
    List<DateTime> Appearances(DateTime now, std::optional<DateTime> oldestMessage) const;

    std::string name, content;
    DateTime start, end; ///< in UTC
    int intervalMinutes;
    int quietFromHour, quietUntilHour; ///< 0 in either: it never rests
};

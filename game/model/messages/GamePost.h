#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// A poster that is shown at login.
class GamePost : public Record {
public:
    GamePost() = default;
    explicit GamePost(const CJsonValue& entry);
    static bool IsComplete(const CJsonValue& entry);

    /// The posts of a reply: the highest order first, then the latest start.
    static List<Ref<GamePost>> ReadAll(const CJsonValue& reply);

    bool IsActive() const;

    int PostID = 0;
    std::string Name;
    std::string Text_Url; ///< of its picture; empty for none
    std::string Url;      ///< where it leads
    DateTime StartTime;   ///< on the server's calendar
    DateTime EndTime;
    int Order = 0;
};

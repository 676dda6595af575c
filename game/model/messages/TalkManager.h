#pragma once
#include "game/foundation/Engine.h"

/// What the player knows of the chats.
class TalkManager : public Record {
public:
    /// Lines that the player hasn't read.
    bool WorldTalkHint = false, GuildTalkHint = false;
};

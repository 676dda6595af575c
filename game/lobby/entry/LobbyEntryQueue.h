#pragma once
#include "game/foundation/Engine.h"

class CStateMachine;

/// What happens on every entry into the lobby, one step at a time, so that the player never sees two pop-ups at once:
/// top-ups made elsewhere, the change of day, the music, the day's offers and gifts, the screen of the mode that was
/// just played, advice after a defeat, and a last look at tutorial, mail and guild.
///
/// A step is handed an action that ends it. It also ends when nobody holds that action any more, so a request that is
/// lost or a window that doesn't open can't stall the queue.
class LobbyEntryQueue {
public:
    /// The first step begins in the next frame. The machine is destroyed after the last one, and by a new scene.
    static Ref<CStateMachine> Start();

    /// Scripted players do without offers, gifts and advice.
    static inline bool showsOffers = true;
};

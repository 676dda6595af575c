#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/Engine.h"

class CJsonValue;
class Hero;
class Item;
class MainPlayer;

/// The door to one topic of the player's account: `The<PlayerStages>().IsLevelOpen(levelID)` needs no header but
/// "PlayerStages.h". A new topic takes a line in "MainPlayer.h" and one at the end of "MainPlayer.cpp".
template<class Topic> Topic& The();

/// Base of the topics that `MainPlayer` is made of. A topic's fields start as those of a player who isn't loaded yet.
template<class Topic> class PlayerTopic {
protected:
    /// The whole player: the way to the other topics, and the owner of the topic's callbacks.
    MainPlayer& Owner() { return static_cast<MainPlayer&>(static_cast<Topic&>(*this)); }
    const MainPlayer& Owner() const { return const_cast<PlayerTopic*>(this)->Owner(); }
};

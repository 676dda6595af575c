#pragma once
#include "game/foundation/Engine.h"

/// Mirrors an actor on the other device of a battle on two.
// Unfinished: only what a character's animation reads.
class NetworkRemoteCharacter : public Component {
public:
    enum class SendType { ToClient };
    enum class MessageType { InterActInfo = 1 };

    void SendNetworkingMessage(const ValueMap& data, SendType receivers, MessageType type);

    /// This device decides what happens to the actor.
    bool OwnCharacterAttribute = false;
    int HP = 0, MaxHP = 0;
};

#pragma once
#include "game/foundation/Engine.h"

class CollisionShape;

/// Mirrors an actor on the other device of a battle on two.
// Unfinished: only what characters and their factory use. Nothing makes a mirror yet, and it has nobody to tell.
class NetworkRemoteCharacter : public Component {
public:
    enum class SendType { ToClient };
    enum class MessageType { InterActInfo = 1 };

    void SendNetworkingMessage(const ValueMap& /*data*/, SendType, MessageType) {}
    /// There is no other device to tell yet.
    void SendDObjectExplode() {}
    void PlayIn() {}
    void SetCollisionShape(const Ref<CollisionShape>& /*shape*/) {}
    bool HasCollisionShape() const { return false; }
    void SyncCollisionShape() {}

    /// This device decides what happens to the actor.
    bool OwnCharacterAttribute = false;
    int HP = 0, MaxHP = 0;
};

#pragma once
#include "game/foundation/Engine.h"

/// Belongs to `PvpController`: tells the other devices what its object has done. A template binds its operations to
/// events; nothing in the game listens to what they send.
class PvpMessageReceiver : public Component {
public:
    void DidAttackSkill() { SendSyncMessage(__func__); }
    void DidFeverSkill() { SendSyncMessage(__func__); }
    void DidFever0Skill() { SendSyncMessage(__func__); }
    void DidMusoSkill() { SendSyncMessage(__func__); }
    void DidMusoOutStage() { SendSyncMessage(__func__); }
    void DidDodge() { SendSyncMessage(__func__); }
    void DidEmo() { SendSyncMessage(__func__); }
    void DidOutStage() { SendSyncMessage(__func__); }
    void DidInStage() { SendSyncMessage(__func__); }
    void DidRevive() { SendSyncMessage(__func__); }
    void OnDead() { SendSyncMessage(__func__); }
    void OnBreakShield() { SendSyncMessage(__func__); }
    void OnResumeShield() { SendSyncMessage(__func__); }
    void PlayAttack(int takeId) { SendSyncMessage(__func__, {takeId}); }
    void SyncActive() { SendSyncMessage(__func__, {object().isActive()}); }
    void SyncPosition() { SendSyncMessage(""); }

    /// It goes out a frame later, with the place and the facing of that moment.
    void SendSyncMessage(const std::string& methodName, const ValueList& arguments = {});

    /// Its view carries the messages, if that is this device's.
    Ref<SceneObject> syncObj;

private:
    static const Type description;
};

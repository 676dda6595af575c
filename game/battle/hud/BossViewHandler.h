#pragma once
#include "game/foundation/Engine.h"

class IController;
class NPCController;

/// Knows the bosses that the camera can turn to, and which of them it follows: the first that came, until the player
/// picks another or it dies. With more than one, the HUD shows a button for the next.
class BossViewHandler : public Object {
public:
    void Register(const Ref<NPCController>& npc);
    void UnRegister(const Ref<NPCController>& npc);
    /// The first boss, or none, becomes the target.
    void RefreshTarget();
    /// Only to another boss of the list.
    void ChangeTarget(const Ref<NPCController>& npc);
    void ChangeTarget_(const Ref<NPCController>& npc);
    void RaiseEvent(const Ref<NPCController>& npc) { ChangeTargetEvent(npc); }
    void Next();
    bool IsTarget(const Ref<IController>& actor) const;

    /// In the order in which they came.
    List<Ref<NPCController>> npcs;
    Ref<NPCController> target;
    /// With the new target, which is nothing after the last boss.
    Event<void(const Ref<NPCController>&)> ChangeTargetEvent;

private:
    static const Type description;
};

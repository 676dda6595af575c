#pragma once
#include "game/foundation/Engine.h"

class IController;
struct AIWarningData;

/// Base of everything that steers an actor by itself. It lies on the actor's object and thinks while it is enabled.
/// This is all that characters and the battle know of an AI.
///
/// `NPCAI` steers monsters, and `AutoCharAI` heroes: those of a player who lets them fight by themselves, and all
/// opponents. An AI moves its owner and asks it for skills, as the stick and the buttons do; it never deals damage
/// itself.
class iAI : public Component {
public:
    enum class BlockHandleType { SceneObject, DObject };

    virtual Ref<IController> Owner() const = 0;
    /// The actor that it pursues.
    virtual Ref<IController> Target() const = 0;
    virtual void SetTarget(const Ref<IController>& target) = 0;
    /// The chest, pick-up or object that it goes for before any enemy.
    virtual Ref<IController> PrioritySceneObject() const = 0;
    virtual void SetPrioritySceneObject(const Ref<IController>& object) = 0;
    /// Forgets the target.
    virtual void Reset() = 0;
    virtual void SetPause(bool paused) = 0;

    // How its states move the owner

    virtual float MoveSpeed() const = 0;
    virtual void Focus(Vec3 direction) = 0;
    /// The displacement for this frame, not a velocity.
    virtual void SetAIDirectionVec(Vec3 step) = 0;

    // What the owner tells it

    /// The owner has run into something; at most every three seconds.
    virtual void BlockHandle(BlockHandleType obstacle) = 0;
    virtual void AddWarningData(const AIWarningData& /*warning*/) {}
    virtual void OnEventNextMotion() {}

private:
    static const Type description;
};

#pragma once
#include "game/foundation/Engine.h"

/// Base of the components that bind a key. Each belongs to a group, as a rule its window.
class KeyBindComponent : public Component {
public:
    virtual void Enable(bool /*on*/) {}
    SceneObject& Target() const { return object(); }
    /// Its own object until it is given another.
    Ref<SceneObject> BelongGroup() const { return belongGroup ? belongGroup : Ref(&object()); }

    Ref<SceneObject> belongGroup;

protected:
    /// Joins the scene's manager, when there is one.
    void Register();
    void whenDestroyed() override;

private:
    static const Type description;
};

/// Keeps only the group of the newest binding live, so that no key presses a button of a window underneath.
class UIKeyBindManager : public Component {
public:
    using KeyBindComponent = ::KeyBindComponent;

    /// Nothing in a scene without one; a second one removes itself.
    static Ref<UIKeyBindManager> Instance() { return instance_; }

    void RegisterComponent(KeyBindComponent& component);
    void RemoveComponent(KeyBindComponent& component);
    void UpdateStakeState();

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;

    static inline Ref<UIKeyBindManager> instance_;

    List<Ref<KeyBindComponent>> kbcStake;
};

#pragma once
#include "game/foundation/containers/MDictionary.h"
#include "game/fx/effects/GameSFX.h"

/// Lets effects go where an object goes without being its children, so that they neither turn nor grow with it.
/// An effect follows until it is detached, or until either of the two is destroyed.
class FakeParentManager : public Component {
public:
    /// Each scene gets its own at the first call.
    static Ref<FakeParentManager> Instance();
    /// `Contains` and `Remove`, for a scene that may have no register and needs none.
    static bool Holds(GameSFX& effect) { return instance && instance->Contains(&effect); }
    static void Release(GameSFX& effect);

    /// The effect of an object that is switched off begins hidden.
    void Add(const Ref<GameSFX>& effect, const Ref<SceneObject>& followed);
    void Remove(const Ref<GameSFX>& effect) { parentsMap.Remove(effect); }
    bool Contains(const Ref<GameSFX>& effect) const { return parentsMap.ContainsKey(effect); }

    /// For a hero who leaves the field and comes back. Hidden effects don't age; shown again, their parts start anew.
    void Hide(const Ref<SceneObject>& followed);
    void Show(const Ref<SceneObject>& followed);
    /// Hands the effects of one object over to another.
    void ExChange(const Ref<SceneObject>& from, const Ref<SceneObject>& to);

private:
    static const Type description;

    void whenDestroyed() override;
    /// After everybody has moved, so that an effect never lags a frame behind.
    void lateUpdate() override;

    List<Ref<GameSFX>> FollowersOf(const Ref<SceneObject>& followed) const;

    static inline Ref<FakeParentManager> instance;

    MExtensions::MDictionary<Ref<GameSFX>, Ref<SceneObject>> parentsMap;
};

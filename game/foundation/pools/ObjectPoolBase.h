#pragma once
#include "game/foundation/containers/UniqueQueue.h"
#include "game/foundation/pools/PoolUnit.h"

/// The part of `NewObjectPool<T>` that is the same for every T.
///
/// A pool has sources, which it copies and never hands out, and a queue of idle objects for each name. In the 3D form
/// idle objects are switched off at the folder's origin; in the 2D form, for the HUD, they stay on, off the screen.
class ObjectPoolBase : public Component {
public:
    bool IsContainsSource(std::string_view key) const { return sources.contains(key); }
    /// How many idle objects of that name there are.
    int GetPoolCount(std::string_view name) const;
    /// Whether taking an object of that name would try to make copies first.
    bool NeedsCopies(std::string_view name) const;

    /// Queues up to `number` new copies of a source, as far as the queue has room.
    void AllocateFromSource(std::string_view objName, int number) { Allocate(objName, number, Form::inWorld); }
    void AllocateFromSource2D(std::string_view objName, int number) { Allocate(objName, number, Form::onHud); }

    /// Destroys one idle object of a name that has a source.
    void Remove(std::string_view name);
    /// These destroy and forget the source, the idle objects, and both.
    void ReleaseSources(std::string_view key);
    void ReleaseObjects(std::string_view key);
    void Release(std::string_view key);
    /// Forgets everything, and destroys all that lies in the folder, in use or not.
    void ClearAll();

    /// Sets the switch of the object and of everything below it. Always true.
    static bool SetTransformActiveRecursively2D(SceneObject& trans, bool active);

    /// In a battle it starts as the battle's pool folder.
    Ref<SceneObject> ParentFolder;
    /// Switches objects by their top alone.
    bool AutoActive = false;
    /// How many copies are made when a queue is found empty.
    int NumToAllocate = 1;
    /// The most idle objects of one name; what is handed in beyond it is destroyed.
    int MaxPoolLimit = 25;

protected:
    enum class Form { inWorld, onHud };
    enum class Shadow { asKnown, findByName };

    void whenCreated() override;

    void Register(std::string_view key, PoolUnit& source, Form form);
    Ref<PoolUnit> Clone(std::string_view key);
    void AllocateCopiesOf(SceneObject& original, int number, const Type& unitType);
    void HandIn(PoolUnit& unit, std::string_view name, Form form);
    Ref<PoolUnit> Take(std::string_view name, Form form);
    /// Takes the first object of the folder that is in use away from its user.
    Ref<PoolUnit> TakeOver(std::string_view name, const Type& unitType);
    static void SwitchTree(SceneObject& top, bool active, PoolUnit& unit, Shadow shadow);

private:
    static const Type description;

    virtual bool IsTracing() const = 0;
    virtual Shadow ShadowRule() const = 0;

    void Allocate(std::string_view name, int number, Form form);
    void Switch(PoolUnit& unit, bool active) const;
    void Park(SceneObject& parked, Vec3 position) const;
    void DestroyActiveEffects();
    static void Discard(PoolUnit& unit);

    Dictionary<std::string, Ref<PoolUnit>> sources;
    Dictionary<std::string, UniqueQueue<Ref<PoolUnit>>> objects;
};

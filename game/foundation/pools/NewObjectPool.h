#pragma once
#include "game/foundation/pools/ObjectPoolBase.h"

/// Keeps the objects of one kind of `PoolUnit` for reuse. A concrete pool derives from it and sets the limits and the
/// folder after calling this `whenCreated`.
///
///     if (!pool->IsContainsSource(model)) pool->AddSource(model, BuildMonster(model));
///     pool->Add(pool->CloneSource(model));
///     const Ref<NPCController> monster = pool->Get(model);
///     …
///     pool->Add(monster);
template<class T> class NewObjectPool : public ObjectPoolBase {
public:
    /// The pool for T that was created last; nothing once that is destroyed.
    static Ref<NewObjectPool> Instance() { return instance; }

    /// Takes the object into the folder as the original of its key. Raises a `Fault` for a key that has one.
    void AddSource(std::string_view key, const Ref<T>& source) { Register(key, *source, Form::inWorld); }
    void AddSource2D(std::string_view key, const Ref<T>& source) { Register(key, *source, Form::onHud); }
    /// A copy in the folder, as switched off as its source and in no queue; nothing without a source.
    Ref<T> CloneSource(std::string_view key) { return Clone(key).template as<T>(); }
    /// Queues copies of an object that is no source and has no T, under its name; each copy gets a T.
    void Allocate2D(const Ref<SceneObject>& original, int number) { AllocateCopiesOf(*original, number, typeOf<T>()); }

    /// An idle object, switched on but still where it was parked; nothing when there is none and none can be made.
    Ref<T> Get(std::string_view name) { return Take(name, Form::inWorld).template as<T>(); }
    /// When `forced` and there is none, it takes one that is in use.
    Ref<T> Get2D(std::string_view name, bool forced = false) {
        const Ref<PoolUnit> unit = Take(name, Form::onHud);
        return (unit || !forced ? unit : TakeOver(name, typeOf<T>())).template as<T>();
    }

    /// Hands an object in to the queue of its `sourceName`. One that is idle already is left alone.
    void Add(const Ref<T>& obj) { HandIn(*Ref(obj), obj->sourceName, Form::inWorld); }
    void Add2D(const Ref<T>& obj) { HandIn(*Ref(obj), obj->sourceName, Form::onHud); }

    /// Sets the switch of `trans` and of everything below it, as the pool does for `obj`. An animated object keeps its
    /// switch: its clips are stopped and its behaviours disabled instead. Always true.
    static bool SetTransformActiveRecursively(SceneObject& trans, bool active, PoolUnit& obj) {
        SwitchTree(trans, active, obj, ShadowRuleOfKind());
        return true;
    }

    static inline bool IsDebugMsg = false;
    /// Makes a descendant named "Blob" the shadow of its unit.
    static inline bool isNPCPool = false;

protected:
    void whenCreated() override {
        instance = this;
        ObjectPoolBase::whenCreated();
    }
    void whenDestroyed() override {
        if (instance == this) instance = nullptr;
    }

private:
    static Shadow ShadowRuleOfKind() { return isNPCPool ? Shadow::findByName : Shadow::asKnown; }

    bool IsTracing() const final { return IsDebugMsg; }
    Shadow ShadowRule() const final { return ShadowRuleOfKind(); }

    static inline Ref<NewObjectPool> instance;
};

#pragma once
#include "game/foundation/Engine.h"

/// What `Singleton<T>` and `CDaemonOf<T>` remember for one type. It is forgotten when the app has shut down, so that
/// one process can run the app several times over.
class InstanceSlot {
public:
    bool IsLive() const { return component && !ended; }
    template<class T> Ref<T> Held() const { return ended ? nullptr : static_cast<T*>(component.get()); }

    /// Takes the first active component of the type, or makes one on an object of its own; only warns once ended.
    void FindOrCreate(const Type& type);
    /// Adds a component of the type to the shared daemon object. Raises a `Fault` while the app quits.
    void AddToDaemon(const Type& type);
    void End();

    static void ForgetAll();

private:
    void Hold(Ref<Component> held);

    Ref<Component> component;
    bool ended = false;
    bool adding = false;
};

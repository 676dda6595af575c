#pragma once
#include "game/foundation/InstanceSlot.h"

/// Base of the components of which one exists for the whole session. T must be described.
///
///     class Option : public Singleton<Option> { … };
///     Option::Instance()->Save();
template<class T> class Singleton : public Component {
public:
    /// The T in the loaded scenes, or a new one that is kept across them. Once a T has been destroyed there is none
    /// for good: code that may run while the app quits tests the answer.
    static Ref<T> Instance() {
        if (!slot.IsLive()) slot.FindOrCreate(typeOf<T>());
        return slot.Held<T>();
    }

protected:
    /// An override calls it, or the type can be created anew.
    void whenDestroyed() override { slot.End(); }

private:
    static inline InstanceSlot slot;
};

#pragma once
#include "game/foundation/InstanceSlot.h"

/// The object that all daemons share. The device's plugins address their messages to it by this name.
inline constexpr std::string_view daemonObjectName = "#Daemon";

/// What all daemons have in common.
class CDaemonBase : public Component {
public:
    /// True from the moment the app quits; no daemon can be created any more.
    static bool destroyed();
};

/// Base of the services that live as one component each on the daemon object, across all scenes. T must be described.
///
///     class Swipe : public CDaemonOf<Swipe> { … };
template<class T> class CDaemonOf : public CDaemonBase {
public:
    /// The one T, added on first use. Raises a `Fault` when there is none and the app quits.
    static Ref<T> Instance() {
        if (!slot.IsLive()) slot.AddToDaemon(typeOf<T>());
        return slot.Held<T>();
    }
    /// For starting a service before anybody needs it.
    static Ref<T> Create() { return Instance(); }
    static bool hasInstance() { return slot.IsLive(); }

private:
    static inline InstanceSlot slot;
};

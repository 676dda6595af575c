#pragma once
#include "game/foundation/Engine.h"

class NetworkRemoteCharacter;

/// Like an `Event`, for those who give a new actor its mirror on another device. The last handler's answer counts.
template<class... A> class CreationHook {
public:
    using Handler = Callback<Ref<NetworkRemoteCharacter>(A...)>;

    void operator+=(Handler handler) { handlers.add(std::move(handler)); }
    void operator-=(const Handler& handler) { handlers.remove(handler); }

    /// Nothing while nobody listens.
    Ref<NetworkRemoteCharacter> operator()(A... arguments) {
        handlers.removeIf([](const Handler& handler) { return handler.isOrphaned(); });
        Ref<NetworkRemoteCharacter> mirror;
        for (const Handler& handler : List(handlers)) mirror = handler(arguments...);
        return mirror;
    }

private:
    List<Handler> handlers;
};

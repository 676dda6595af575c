#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Base of a component T that others find without a search of the scene.
template<class T> class Enlisted : public Component {
public:
    /// Those that are running, in the order in which they began to. Walk a copy when the walk runs handlers.
    static const List<T*>& running() noexcept { return enlisted; }

protected:
    /// Overrides must call these.
    void whenEnabled() override { enlisted.add(static_cast<T*>(this)); }
    void whenDisabled() override { enlisted.remove(static_cast<T*>(this)); }

private:
    static inline List<T*> enlisted;
};

} // namespace engine

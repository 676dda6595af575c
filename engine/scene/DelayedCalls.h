#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// The calls that components have asked for by `callAfter` and `callRepeatedly`. Internal to the scene layer.
class DelayedCalls {
public:
    static void schedule(Component& target, std::string_view operation, float delaySeconds,
                         std::optional<float> intervalSeconds);
    static bool isPending(const Component& target, std::string_view operation);
    /// Without an operation: all of the component's calls.
    static void cancel(const Component& target, std::optional<std::string_view> operation);

    static void runDue();
    static void clear();
};

} // namespace engine

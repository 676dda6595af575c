#pragma once

namespace engine {

enum class Reachability { none, carrier, localNetwork };

/// How the device reaches the network.
struct Connectivity {
    /// A desktop counts as being on a local network; tests and scripts change it. With `none` the running transfers
    /// fail.
    static inline Reachability reachability = Reachability::localNetwork;
};

} // namespace engine

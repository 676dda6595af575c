#pragma once
#include <cstdint>
#include <iterator>

namespace engine {

/// A pseudo-random generator whose every operation takes exactly one draw, so that the same seed and the same calls
/// give the same numbers on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed = 0) noexcept : state(seed) {}

    /// The generator of the game's rules. Effects keep their own, so that they don't shift its draws.
    static Random& shared() noexcept;

    /// From `least` up to but without `limit`; `least` when they are equal. Swapped bounds still exclude `limit`.
    int range(int least, int limit) noexcept;
    /// From `least` to `most`.
    float range(float least, float most) noexcept;
    /// From 0 up to but without 1.
    float fraction() noexcept;
    std::uint32_t draw() noexcept;
    /// Any element of a list or an array. An empty `List` raises its `Fault`.
    template<class Items> auto& pick(Items& items) { return items[range(0, static_cast<int>(std::size(items)))]; }

private:
    std::uint64_t state;
};

} // namespace engine

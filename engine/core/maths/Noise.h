#pragma once

namespace engine {

/// Gradient noise: a smooth, endless landscape from 0 to 1, with about one hill or hollow for each unit. The same point
/// always gives the same height.
float smoothNoise(double x, double y);

} // namespace engine

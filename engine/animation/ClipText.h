#pragma once
#include "engine/animation/AnimationClip.h"

namespace engine {

/// Reads a clip written by hand, in the syntax of templates; docs/animation.md explains it. A failure names the line.
/// `Resources` reads ".clip" files with it.
Result<Ref<AnimationClip>> readClipText(std::string_view text);

} // namespace engine

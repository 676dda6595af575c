#pragma once

/// `PlayerResources::oldStamina` while no reply has told what the player had before its reward. The reward window then
/// credits the reward itself, and looks at the stamina first.
inline constexpr unsigned untoldStamina = ~0u;

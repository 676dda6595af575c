#pragma once
#include "game/foundation/Engine.h"

class LeaderArrow;
class ResourcesLoader;

/// The coloured marks under the heroes' feet.
namespace GroundMarks {

constexpr std::string_view ally = "SFX/IP_P01_green", opponent = "SFX/IP_Aram_red", ultraSkill = "SFX/IP_P01_yellow";

/// Nothing when the template is missing.
Ref<LeaderArrow> Make(ResourcesLoader& assets, std::string_view path, const Ref<SceneObject>& hero);
/// Those of the marks that lie under that hero.
void Replace(ResourcesLoader& assets, List<Ref<LeaderArrow>>& marks, const Ref<SceneObject>& hero,
             std::string_view path);

} // namespace GroundMarks

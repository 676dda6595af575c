#include "game/battle/flow/cameras/GroundMarks.h"

#include "game/assets/ResourcesLoader.h"
#include "game/battle/hud/world/LeaderArrow.h"

namespace GroundMarks {

Ref<LeaderArrow> Make(ResourcesLoader& assets, std::string_view path, const Ref<SceneObject>& hero) {
    const Ref<SceneObject> source = assets.GetAsset(path).as<SceneObject>();
    if (!source) return nullptr;
    const Ref<LeaderArrow> mark = instantiate(source, hero)->getOrAdd<LeaderArrow>();
    mark->SetPC(hero);
    return mark;
}

void Replace(ResourcesLoader& assets, List<Ref<LeaderArrow>>& marks, const Ref<SceneObject>& hero,
             std::string_view path) {
    for (Ref<LeaderArrow>& mark : marks) {
        const Ref<LeaderArrow> fresh = mark && mark->PC() == hero ? Make(assets, path, hero) : nullptr;
        if (!fresh) continue;
        fresh->object().name = mark->object().name;
        std::exchange(mark, fresh)->object().destroy();
    }
}

} // namespace GroundMarks

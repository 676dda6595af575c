// Two kinds of arrow: the one that guides the player to the exit, and the coloured marks under the heroes' feet.
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/cameras/BattleCameras.h"
#include "game/battle/flow/cameras/CutIns.h"
#include "game/battle/hud/world/LeaderArrow.h"

namespace {

constexpr std::string_view allyMark = "SFX/IP_P01_green", opponentMark = "SFX/IP_Aram_red",
                           skillMark = "SFX/IP_P01_yellow";

Ref<LeaderArrow> MakeMark(ResourcesLoader& assets, std::string_view path, const Ref<SceneObject>& hero) {
    const Ref<SceneObject> source = assets.GetAsset(path).as<SceneObject>();
    if (!source) return nullptr;
    const Ref<LeaderArrow> mark = instantiate(source, hero)->getOrAdd<LeaderArrow>();
    mark->SetPC(hero);
    return mark;
}

void ReplaceMarks(ResourcesLoader& assets, List<Ref<LeaderArrow>>& marks, const Ref<SceneObject>& hero,
                  std::string_view path) {
    for (Ref<LeaderArrow>& mark : marks) {
        const Ref<LeaderArrow> fresh = mark && mark->PC() == hero ? MakeMark(assets, path, hero) : nullptr;
        if (!fresh) continue;
        fresh->object().name = mark->object().name;
        std::exchange(mark, fresh)->object().destroy();
    }
}

} // namespace

void ZephMainController::ResetEnableLeaderArrow() { cameras->enableLeaderArrow.fill(true); }

void ZephMainController::EnableLeaderArrow(EleaderArrowEenableType who, bool allowed) {
    cameras->enableLeaderArrow[static_cast<int>(who)] = allowed;
    RefreshLeaderArrowEnable();
}

void ZephMainController::RefreshLeaderArrowEnable() {
    const bool allowed = std::ranges::all_of(cameras->enableLeaderArrow, std::identity());
    if (leaderArrow) leaderArrow->object().setActive(allowed && !HasTwoTeams() && !cameras->cutIns->HasTheCamera());
}

bool ZephMainController::HasLeaderArrow2() const { return leaderArrow.as<LeaderArrow2>() != nullptr; }

void ZephMainController::MarkWithArrow(PCController& hero) {
    const bool isOpponent = hero.teamType == TeamType::Enemy;
    if (const Ref<LeaderArrow> mark = MakeMark(*loader(), isOpponent ? opponentMark : allyMark, &hero.object()))
        (isOpponent ? EnemyArrows : PCArrows).add(mark);
}

void ZephMainController::OpenPCSkillArrow(const Ref<SceneObject>& hero) {
    ReplaceMarks(*loader(), PCArrows, hero, skillMark);
    ReplaceMarks(*loader(), EnemyArrows, hero, skillMark);
}

void ZephMainController::ClosePCSkillArrow(const Ref<SceneObject>& hero) {
    ReplaceMarks(*loader(), PCArrows, hero, allyMark);
    ReplaceMarks(*loader(), EnemyArrows, hero, opponentMark);
}

void ZephMainController::DisableAllPCArrow() {
    for (const Ref<LeaderArrow>& mark : PCArrows)
        if (mark) mark->object().destroy();
}

void ZephMainController::ClearArrowsList() {
    PCArrows.clear();
    EnemyArrows.clear();
}

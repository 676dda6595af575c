// Where to stand. The grid says which cells are free; these choose among them.
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"

namespace {

Bounds SquareAbout(Vec3 centre, float side) {
    constexpr float height = 10;
    return Bounds::around(centre, {side, height, side});
}

} // namespace

Vec3 ZephMainController::CountMonsterPostion(float outerSide, float innerSide, IController& centre) {
    return CountMonsterPostion(outerSide, innerSide, centre.Position());
}

Vec3 ZephMainController::CountMonsterPostion(float outerSide, float innerSide, Vec3 centre) {
    ::GridSystem& ground = *GridSystem();
    const List<Vec3>& places = ground.GetCubeIncludePositionsInCurrentZone(
        SquareAbout(centre, outerSide), SquareAbout(centre, innerSide), ground.CurrentZoneIndex());
    return places.empty() ? centre : Random::shared().pick(places);
}

// The place farthest from the centre among those on the mover's side of it, so that the way there leads away.
Vec3 ZephMainController::CountSurroundingPostion(float outerSide, float innerSide, CharController& centre,
                                                 CharController& mover) {
    const Grid* heroCell = MainPC()->grid();
    const int zone = heroCell ? heroCell->zone : GridSystem()->CurrentZoneIndex();
    const Vec3 middle = centre.Position();
    Vec3 best;
    float bestSquared = -1;
    for (const Vec3 place : GridSystem()->GetCubeIncludePositionsInCurrentZone(SquareAbout(middle, outerSide),
                                                                               SquareAbout(middle, innerSide), zone)) {
        const float squared = MathFormula::SqrMagnitude2D(place, middle);
        if (squared <= bestSquared || MathFormula::SqrMagnitude2D(place, mover.Position()) > squared) continue;
        best = place;
        bestSquared = squared;
    }
    return best;
}

const List<Vec3>& ZephMainController::CalcFreePostion(float outerSide, float innerSide) {
    const Vec3 centre = MainPC()->Position();
    return GridSystem()->GetCubeIncludePositionsInCurrentSaveZone(SquareAbout(centre, outerSide),
                                                                  SquareAbout(centre, innerSide));
}

Grid* ZephMainController::RandomCellAround(Vec3 centre, float size) {
    List<Grid*> cells;
    if (const Ref<::GridSystem> ground = Scene3DInstance()->GridSystem())
        ground->GetCircleIncludeGridsInCurrentZone(Bounds::around(centre, Vec3::one * size), cells);
    return cells.empty() ? nullptr : Random::shared().pick(cells);
}

Vec3 ZephMainController::PCCanAttackPos(float enemyRadius) {
    CharController& hero = *MainPC();
    const float reach = hero.CharAttr()->AtkRange() + enemyRadius;
    const Grid* cell =
        hero.grid() ? GridSystem()->GetGrid(hero.Position() + hero.Face() * reach, hero.grid()->zone) : nullptr;
    if (!cell) cell = RandomCellAround(hero.Position(), reach);
    return cell ? cell->Center() : hero.Position();
}

void ZephMainController::IgnoreNear(List<Vec3>& positions, const ActorList& group, float squaredDistance) {
    positions.removeIf([&](Vec3 place) {
        return std::ranges::any_of(group, [&](const Ref<IController>& actor) {
            return MathFormula::SqrMagnitude2D(place, actor->Position()) < squaredDistance;
        });
    });
}

std::optional<Vec3> ZephMainController::TryGetKitePosition(const List<Vec3>& positions, Vec3 point, Vec3 forward) {
    if (positions.empty()) return std::nullopt;
    const auto isAhead = [&](Vec3 place) { return isInFrontOf(place, point, forward); };
    const int aheadCount = std::ranges::count_if(positions, isAhead);
    if (aheadCount == 0) return Random::shared().pick(positions);
    // Fewer places are skipped than lie ahead, so one of them is always left.
    return *std::find_if(positions.begin() + Random::shared().range(0, aheadCount), positions.end(), isAhead);
}

float ZephMainController::DistanceToMainPC(Vec3 position) const { return (position - MainPC()->Position()).length(); }

bool ZephMainController::IsMainPCFaceingYou(Vec3 position) const {
    return isInFrontOf(position, MainPC()->Position(), MainPC()->Face());
}

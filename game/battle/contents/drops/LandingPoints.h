#pragma once
#include "game/battle/dungeon/navigation/GridSystem.h"

/// The cell under the point if it knows the free ground around it, else the first such neighbour, else nothing.
Grid* GetAreaSearchedGrid(const GridSystem& ground, Vec3 point);

/// Fills `points` with random places on free ground in about that area, away from the exits and off the cells in
/// `covered`. There may be fewer or one more than `wanted`, and none where there is no free ground.
void ChooseLandingPoints(GridSystem& ground, const GridSystem::Exits& exits, const Bounds& area,
                         const List<Grid*>& covered, int wanted, List<Vec3>& points);

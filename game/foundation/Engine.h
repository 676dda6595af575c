#pragma once
// What every header of the game starts with: the engine's core and scene layer, under their plain names.
#include "engine/scene/Scene.h"

using namespace engine;

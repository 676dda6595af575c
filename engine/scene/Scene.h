#pragma once
// What every component needs of the engine. It is precompiled, so including it costs nothing.
#include "engine/assets/Resources.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"

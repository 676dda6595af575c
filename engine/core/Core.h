#pragma once
// All of the core. It is precompiled, so including it costs nothing.
#include "engine/core/Clocks.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/maths/Mat4.h"
#include "engine/core/maths/Random.h"
#include "engine/core/types/Describe.h"
#include "engine/core/types/Json.h"
#include "engine/core/types/Record.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <memory>
#include <span>

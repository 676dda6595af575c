#pragma once
// All of the core. It is precompiled, so including it costs nothing.
#include "engine/core/Clocks.h"
#include "engine/core/Describe.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Mat4.h"
#include "engine/core/Random.h"
#include "engine/core/Record.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <memory>
#include <span>

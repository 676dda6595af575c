#pragma once
#include "engine/device/Device.h"
#include "game/foundation/Engine.h"

/// The game's questions about the device's abilities. Locale, memory and the like are in `Device::facts`.
class AndroidCommonMethod {
public:
    static bool IsSupportOpenGLES3() { return Device::facts().graphicsVersion > 0x2FFFF; }
};

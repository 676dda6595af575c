#include "game/foundation/time/GUtTimer.h"

#include <chrono>
#include <thread>

void GLib::GUtTimer::Sleep(float fSeconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(truncateToInt(fSeconds * 1000)));
}

#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A message that the device shows at a set time.
struct PlannedNotification {
    int number = 0;
    double dueAt = 0; ///< by `Clocks::device`
    std::string title, text;
};

/// The device's notifications. They appear in the log and on the desktop; those that are still planned when the game
/// ends appear on the desktop all the same, unless the game is started again before.
class Notifications {
public:
    /// Replaces the one of the same number.
    static void plan(PlannedNotification notification);
    static void cancel(int number);
    static const List<PlannedNotification>& planned() noexcept;

    /// Shows what is due. It runs in every frame, and the app calls it while it is paused.
    static void showDue();
    /// Cancels what an earlier run has left behind. The app calls it when it starts.
    static void cancelEarlierRun();
};

} // namespace engine

/*
 * Keeps the planned notifications in memory and, in each frame, takes out those that are due and
 * passes them to notify-send. At shutdown the rest go to shell processes, one for each, which
 * outlive the game and wait for the due time. A waiter's ticket file is its leave to speak: once
 * `cancelEarlierRun` has deleted the folder, the script's `rm` fails and nothing is shown.
 */
#include "engine/device/Notifications.h"

#include "engine/assets/Folders.h"
#include "engine/device/Desktop.h"
#include "engine/scene/FrameLoop.h"

#include <unistd.h>

namespace engine {

namespace {

/// Waits in place of the game, for as long as its ticket file is there. Arguments: ticket, time, title, text.
constexpr const char* waiterScript = R"sh(
while [ -e "$1" ] && [ "$(date +%s)" -lt "$2" ]; do sleep 5; done
rm "$1" && exec notify-send -- "$3" "$4")sh";

List<PlannedNotification> plannedNotifications;

std::string ticketFolder() { return Folders::data + "/notifications"; }

void leaveToWaiters() {
    for (const PlannedNotification& each : std::exchange(plannedNotifications, {})) {
        if (!Desktop::isUsed) continue;
        // The process id keeps the tickets of different runs apart where their notification
        // numbers are the same.
        const std::string ticket = concat(ticketFolder(), "/", getpid(), "-", each.number);
        // The shell compares whole numbers only, so 12.7 is passed as 12.
        const std::string time = concat(truncateToInt64(each.dueAt));
        // The ticket must be there before the waiter starts, or its loop would end at once and
        // show nothing.
        Result<> left = writeFile(ticket, "");
        if (left)
            left = Desktop::launch({"sh", "-c", waiterScript, "notification", ticket, time, each.title, each.text});
        if (!left) logWarning("Notification ", each.number, " won't appear: ", left.error());
    }
}

const FrameHook showNotifications(FramePhase::input, Notifications::showDue);
const FrameHook leaveNotifications(FramePhase::shutdown, leaveToWaiters);

} // namespace

void Notifications::plan(PlannedNotification notification) {
    // Keeps each number unique in the list, which `cancel` and the ticket names build on.
    cancel(notification.number);
    plannedNotifications.add(std::move(notification));
}

void Notifications::cancel(int number) {
    plannedNotifications.removeIf([number](const PlannedNotification& each) { return each.number == number; });
}

const List<PlannedNotification>& Notifications::planned() noexcept { return plannedNotifications; }

void Notifications::showDue() {
    const auto isDue = [](const PlannedNotification& each) { return each.dueAt <= Clocks::device(); };
    // Searches anew after each removal, because removing an element makes pointers into the list
    // stale.
    while (const PlannedNotification* next = plannedNotifications.findIf(isDue)) {
        // Taken out before it is shown, so a launch that fails isn't tried again in the next
        // frame.
        const PlannedNotification due = plannedNotifications.removeAt(next - plannedNotifications.begin());
        logInfo("Notification: ", due.title, ": ", due.text);
        if (!Desktop::isUsed) continue;
        if (const Result<> shown = Desktop::launch({"notify-send", "--", due.title, due.text}); !shown)
            Log::writeOnce(LogKind::info, concat("The desktop shows no notifications: ", shown.error()));
    }
}

void Notifications::cancelEarlierRun() {
    if (const Result<> removed = removePath(ticketFolder()); !removed) logWarning(removed.error());
}

} // namespace engine

#include "engine/core/Log.h"

#include "engine/core/Dictionary.h"
#include "engine/core/Text.h"

#include <cstdio>

namespace engine {

namespace {

void publish(const LogEntry& entry) {
    if (entry.kind >= Log::leastPrinted) std::fputs(entry.lines().c_str(), stderr);

    // A listener that logs or fails must not hear of it again.
    static bool publishing = false;
    if (std::exchange(publishing, true)) return;
    guarded("A listener of the log", [&] { Log::written(entry); });
    publishing = false;
}

} // namespace

std::string LogEntry::lines() const {
    constexpr const char* labels[] = {"info", "warning", "error", "exception"};
    std::string lines = concat(labels[static_cast<int>(kind)], ": ", text, "\n");
    if (kind == LogKind::exception)
        for (const std::string& call : split(stack.text(), "\n", EmptyPieces::drop))
            lines += concat("    in ", call, "\n");
    return lines;
}

void Log::write(LogKind kind, std::string text) {
    publish({kind, std::move(text), kind >= LogKind::error ? StackTrace::here() : StackTrace()});
}

void Log::writeOnce(LogKind kind, std::string text) {
    static Dictionary<std::string, bool> said;
    if (said.tryAdd(text, true)) write(kind, std::move(text));
}

void Log::writeException(const std::exception_ptr& exception, std::string_view place) noexcept {
    try {
        std::rethrow_exception(exception);
    } catch (const Fault& fault) {
        publish({LogKind::exception, concat(place, ": ", fault.what()), fault.stack});
    } catch (const std::exception& other) {
        write(LogKind::exception, concat(place, ": ", other.what()));
    } catch (...) {
        write(LogKind::exception, concat(place, ": an unknown failure"));
    }
}

} // namespace engine

#pragma once
#include "engine/core/Event.h"
#include "engine/core/Format.h"

#include <exception>

namespace engine {

enum class LogKind { info, warning, error, exception };

struct LogEntry {
    LogKind kind;
    std::string text;
    StackTrace stack; ///< taken for errors and exceptions

    /// As it is printed: with its kind, an exception's stack, and a line feed at the end.
    std::string lines() const;
};

/// The one log. Entries go to the standard error stream and to whoever listens. Main thread only.
class Log {
public:
    static void write(LogKind kind, std::string text);
    /// Writes the same text only once in the life of the process: for bad content that is met every frame.
    static void writeOnce(LogKind kind, std::string text);
    /// Writes an exception with the place where it was caught, such as "Lobby/Door (Door) update".
    static void writeException(const std::exception_ptr& exception, std::string_view place) noexcept;

    static inline Event<void(const LogEntry&)> written;
    /// Entries of a lesser kind reach the listeners only.
    static inline LogKind leastPrinted = LogKind::info;
};

template<class... A> void logInfo(const A&... pieces) { Log::write(LogKind::info, concat(pieces...)); }
template<class... A> void logWarning(const A&... pieces) { Log::write(LogKind::warning, concat(pieces...)); }
template<class... A> void logError(const A&... pieces) { Log::write(LogKind::error, concat(pieces...)); }
template<class... A> void logErrorOnce(const A&... pieces) { Log::writeOnce(LogKind::error, concat(pieces...)); }

/// Runs a handler so that its failure is logged with `place` and stops nothing else. False when it failed.
template<class F> bool guarded(std::string_view place, F&& handler) noexcept {
    try {
        handler();
        return true;
    } catch (...) {
        Log::writeException(std::current_exception(), place);
        return false;
    }
}

} // namespace engine

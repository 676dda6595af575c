#pragma once
#include "game/foundation/Engine.h"

/// The app's log: the engine's, less the kinds that are suppressed. A message is given in pieces, as for `concat`;
/// to say whom it concerns, make the object's `path()` one of them.
class Logger {
public:
    /// Flags.
    enum class Kind { None = 0, Log = 1, Warning = 2, Error = 4, Exception = 8, All = 15 };
    friend constexpr Kind operator|(Kind a, Kind b) {
        return static_cast<Kind>(static_cast<int>(a) | static_cast<int>(b));
    }

    static inline Kind SuppressFlag = Kind::None;

    /// True when every flag of `kind` is suppressed.
    static bool IsSuppressed(Kind kind) { return (SuppressFlag | kind) == SuppressFlag; }

    template<class... A> static void Log(const A&... pieces) {
        if (!IsSuppressed(Kind::Log)) logInfo(pieces...);
    }
    template<class... A> static void LogWarning(const A&... pieces) {
        if (!IsSuppressed(Kind::Warning)) logWarning(pieces...);
    }
    template<class... A> static void LogError(const A&... pieces) {
        if (!IsSuppressed(Kind::Error)) logError(pieces...);
    }
    static void LogException(const std::exception& exception) {
        if (!IsSuppressed(Kind::Exception)) engine::Log::write(LogKind::exception, exception.what());
    }
};

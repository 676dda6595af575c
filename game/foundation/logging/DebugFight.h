#pragma once
#include "game/foundation/Engine.h"

/// The log of the battle, data and pool code: one mode decides which kinds of message are written. A message is given
/// in pieces, as for `concat`, and costs nothing while its kind is off.
class DebugFight {
public:
    enum class DebugModeType { None, Error, ErrorWarning, NoWarning, Develop, All };

    static inline DebugModeType DebugMode = DebugModeType::All;

    /// Everything where the server has switched the battle log on, errors only elsewhere. Every battle calls it.
    static void init();

    template<class... A> static void LogError(const A&... pieces) {
        if (Writes(Kind::error)) logError(pieces...);
    }
    template<class... A> static void LogWarning(const A&... pieces) {
        if (Writes(Kind::warning)) logWarning(pieces...);
    }
    template<class... A> static void Log(const A&... pieces) {
        if (Writes(Kind::info)) logInfo(pieces...);
    }
    /// Traces of work in progress; written in `Develop` only.
    template<class... A> static void LogTemp(const A&... pieces) {
        if (Writes(Kind::temporary)) logInfo(pieces...);
    }
    static void LogException(const std::exception& exception);

    // These are written in every mode.

    template<class... A> static void LogErrorEditor(const A&... pieces) { logError(pieces...); }
    template<class... A> static void LogWarningEditor(const A&... pieces) { logWarning(pieces...); }
    template<class... A> static void LogEditor(const A&... pieces) { logInfo(pieces...); }
    static void Assert(bool condition);
    /// Shows a line in the world for this frame.
    static void DrawLine(Vec3 start, Vec3 end, Color color);

private:
    enum class Kind { error, warning, info, temporary, exception };

    static bool Writes(Kind kind);
};

#include "game/foundation/logging/DebugFight.h"

#include "engine/render/LineBatch.h"
#include "game/data/CommonData.h"

DESCRIBE_ENUM(DebugFight::DebugModeType, None, Error, ErrorWarning, NoWarning, Develop, All)

void DebugFight::init() {
    DebugMode = TheTables().IsVersionEnable(VersionControl::DebugInfo) ? DebugModeType::All : DebugModeType::Error;
}

void DebugFight::LogException(const std::exception& exception) {
    if (Writes(Kind::exception)) engine::Log::write(LogKind::exception, exception.what());
}

void DebugFight::Assert(bool condition) {
    if (!condition) logError("Assert == false .");
}

bool DebugFight::Writes(Kind kind) {
    switch (DebugMode) {
    case DebugModeType::None: return false;
    case DebugModeType::Error: return kind == Kind::error || kind == Kind::exception;
    case DebugModeType::ErrorWarning: return kind != Kind::info && kind != Kind::temporary;
    case DebugModeType::NoWarning: return kind == Kind::error || kind == Kind::info;
    case DebugModeType::Develop: return kind != Kind::info;
    case DebugModeType::All: return kind != Kind::temporary;
    }
    return false;
}

void DebugFight::DrawLine(Vec3 start, Vec3 end, Color color) { LineBatch::showLine(start, end, color); }

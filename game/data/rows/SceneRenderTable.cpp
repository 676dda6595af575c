#include "game/data/rows/SceneRenderTable.h"

#include <charconv>

Color SceneRenderEntry::ConverToColor(std::string_view color) {
    std::uint32_t rgba = 0;
    const char* const end = color.data() + color.size();
    const auto [stop, error] = std::from_chars(color.data(), end, rgba, 16);
    if (error != std::errc() || stop != end) throw Fault(concat("\"", color, "\" is not a colour"));
    return Color::fromBytes(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255);
}

void SceneRenderEntry::Serialize(const List<std::string>& sRow) {
    _sSceneName = sRow[0];
    _iDayOrNight = Convert<int>(sRow[1]);
    _iFog = Convert<int>(sRow[2]);
    _cFogColor = ConverToColor(sRow[3]);
    _iFogMode = Convert<int>(sRow[4]);
    _fFogDensity = Convert<float>(sRow[5]);
    _fFogStart = Convert<float>(sRow[6]);
    _fFogEnd = Convert<float>(sRow[7]);
    _cAmbientLight = ConverToColor(sRow[8]);
    _iCondition = Convert<int>(sRow[9]);
    _iLocation = Convert<int>(sRow[10]);
}

Ref<GUtTableEntry> SceneRenderTable::MakeEntry_(const std::string& iKey) {
    if (m_mapEntry.contains(iKey)) return nullptr;
    return m_mapEntry[iKey] = make<SceneRenderEntry>();
}

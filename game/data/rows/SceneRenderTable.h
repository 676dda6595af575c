#pragma once
#include "game/data/table/GUtTableLoader.h"

/// The fog and ambient light of one scene.
class SceneRenderEntry : public GUtTableEntry {
public:
    /// Reads "RRGGBBAA"; raises a `Fault` for a text that is no hexadecimal number of 32 bits.
    static Color ConverToColor(std::string_view color);

    void Serialize(const List<std::string>& sRow) override;

    std::string _sSceneName;
    int _iDayOrNight = 0;
    int _iFog = 0;
    Color _cFogColor = Color::clear;
    int _iFogMode = 0;
    int _iCondition = 0;
    int _iLocation = 0;
    float _fFogDensity = 0, _fFogStart = 0, _fFogEnd = 0;
    Color _cAmbientLight = Color::clear;
};

/// The render settings by scene name, which can't be a number. Of two rows for one scene the first counts.
class SceneRenderTable : public GUtTableLoader {
public:
    using GUtTableLoader::GUtTableLoader;

    const Dictionary<std::string, Ref<SceneRenderEntry>>& Data() const { return m_mapEntry; }

private:
    using GUtTableLoader::MakeEntry_;
    Ref<GUtTableEntry> MakeEntry_(const std::string& iKey) override;

    Dictionary<std::string, Ref<SceneRenderEntry>> m_mapEntry;
};

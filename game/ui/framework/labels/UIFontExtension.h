#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };

/// Keeps characters in the glyph sheet: a while after the last new one, it asks for all that it has seen once more.
class UIFontExtension : public Component {
public:
    /// The characters seen in one font, size and style.
    struct FontPack {
        static std::string asKey(const Font& font, int size, FontStyle style);
        std::string toKey() const;

        Ref<Font> mFont;
        int mSize = 0;
        FontStyle mStyle = FontStyle::Normal;
        std::string mContent;
    };

    /// Made on first use, and kept across scenes.
    static Ref<UIFontExtension> Instance();

    void RequireFont(std::string_view text, const Ref<Font>& font, int size, FontStyle style);
    /// Off, no characters are recorded.
    bool ForceReload() const { return mForceReload; }
    void SetForceReload(bool reload) { mForceReload = reload; }
    void EnableToForceReload() { mForceReload = true; }
    bool IsReloadPending() const { return !mChangedMap.empty(); }

private:
    static const Type description;

    void update() override;

    Dictionary<std::string, FontPack> mFontMap;
    List<std::string> mChangedMap; ///< keys
    float mNextSeconds = 0;        ///< since the last new character
    bool mForceReload = true;
};

#pragma once
#include "engine/widgets/pictures/Sprite.h"
#include "game/foundation/Engine.h"

/// Writes digits and the marks / - + * . \ ( ) = with the sprites "num0" to "num9" and "m0" to "m8" of its atlas.
/// Any other character, and one whose sprite is missing, leaves its cell empty.
class ChainUISpriteLabel : public Sprite {
public:
    enum class Alignment { Left, Center, Right };

    /// Gives it cells of 10 by 16, and the atlas when there is one.
    void Initialize(const Ref<Panel>& panel, const Ref<Atlas>& spriteAtlas);

    const std::string& text() const { return m_text; }
    void SetText(const std::string& newText);
    /// The number of characters before the first NUL.
    static int GetStringLen(std::string_view text) { return unitCount(text.substr(0, text.find('\0'))); }

    Alignment alignment() const { return m_alignment; }
    /// Also sets the pivot.
    void SetAlignment(Alignment newAlignment);

    /// 0 stands for each sprite's own width or height.
    void SetEachSize(int cellWidth, int cellHeight);
    /// The space after every cell.
    void SetEachOffset(int offset) { reshape(eachOffset, offset); }
    int GetEachWidth() const { return eachWidth; }
    int GetEachHeight() const { return eachHeight; }
    int GetEachOffset() const { return eachOffset; }

    /// The panel that draws it from its next enabling on, and from now on.
    void SetParentPanel(const Ref<Panel>& panel);
    void SetDirectPanel(const Ref<Panel>& panel) { setDirectPanel(panel); }

    /// Empty, and -1, for a character that has no sprite.
    static std::string GetSpriteName(char16_t character);
    static int GetSpriteNameIndex(char16_t character);
    static bool IsMark(char16_t character) { return marks.find(character) != marks.npos; }

    Vec2 size() const override;

protected:
    void whenEnabled() override;
    void build(WidgetGeometry& geometry) override;

private:
    static const Type description;
    static constexpr std::u16string_view marks = u"/-+*.\\()=";

    const AtlasSprite* Find(const std::string& name) const;
    Vec2 CellSize(const AtlasSprite* found) const;

    std::string m_text;
    List<std::string> m_spriteNames;
    Alignment m_alignment = Alignment::Center;
    int eachWidth = 0, eachHeight = 0, eachOffset = 0;
    Ref<Panel> parentPanel;
};

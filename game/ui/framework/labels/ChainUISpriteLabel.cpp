#include "game/ui/framework/labels/ChainUISpriteLabel.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Panel.h"

DESCRIBE_ENUM(ChainUISpriteLabel::Alignment, Left, Center, Right)
DESCRIBE(ChainUISpriteLabel, ("text", &Self::text, &Self::SetText),
         ("alignment", &Self::alignment, &Self::SetAlignment), eachWidth, eachHeight, eachOffset, ("private"), m_text,
         m_spriteNames, m_alignment, parentPanel)

void ChainUISpriteLabel::Initialize(const Ref<Panel>& panel, const Ref<Atlas>& spriteAtlas) {
    SetParentPanel(panel);
    SetEachSize(10, 16);
    if (spriteAtlas) setAtlas(spriteAtlas);
}

void ChainUISpriteLabel::SetText(const std::string& newText) {
    if (newText == m_text) return;
    m_text = newText;
    m_spriteNames.clear();
    for (const char16_t character : toUnits(m_text).substr(0, GetStringLen(m_text)))
        m_spriteNames.add(GetSpriteName(character));
    markReshaped();
}

void ChainUISpriteLabel::SetAlignment(Alignment newAlignment) {
    m_alignment = newAlignment;
    if (m_alignment == Alignment::Center) setPivot(Pivot::center);
    else setPivot(m_alignment == Alignment::Left ? Pivot::left : Pivot::right);
}

void ChainUISpriteLabel::SetEachSize(int cellWidth, int cellHeight) {
    reshape(eachWidth, cellWidth);
    reshape(eachHeight, cellHeight);
}

void ChainUISpriteLabel::SetParentPanel(const Ref<Panel>& panel) { parentPanel = panel; }

void ChainUISpriteLabel::whenEnabled() {
    if (parentPanel) setDirectPanel(parentPanel);
    Sprite::whenEnabled();
}

int ChainUISpriteLabel::GetSpriteNameIndex(char16_t character) {
    if (IsMark(character)) return static_cast<int>(marks.find(character));
    return character >= '0' && character <= '9' ? character - '0' : -1;
}

std::string ChainUISpriteLabel::GetSpriteName(char16_t character) {
    const int index = GetSpriteNameIndex(character);
    return index < 0 ? "" : concat(IsMark(character) ? "m" : "num", index);
}

const AtlasSprite* ChainUISpriteLabel::Find(const std::string& name) const {
    return name.empty() || !atlas() ? nullptr : atlas()->find(name);
}

Vec2 ChainUISpriteLabel::CellSize(const AtlasSprite* found) const {
    const Vec2 own = found ? found->size : Vec2();
    return {eachWidth != 0 ? eachWidth : own.x, eachHeight != 0 ? eachHeight : own.y};
}

Vec2 ChainUISpriteLabel::size() const {
    Vec2 total;
    for (const std::string& name : m_spriteNames) {
        const Vec2 cell = CellSize(Find(name));
        total = {total.x + cell.x + eachOffset, std::max(total.y, cell.y)};
    }
    return total;
}

void ChainUISpriteLabel::build(WidgetGeometry& geometry) {
    if (!atlas()) return;
    geometry.texture = atlas()->texture();
    geometry.shader = atlas()->shader();
    float x = localRect().x;
    for (const std::string& name : m_spriteNames) {
        const AtlasSprite* found = Find(name);
        const Vec2 cell = CellSize(found);
        if (found) {
            Vec2 low = found->uv.min(), high = found->uv.max();
            if (flip() == ImageFlip::horizontal || flip() == ImageFlip::both) std::swap(low.x, high.x);
            if (flip() == ImageFlip::vertical || flip() == ImageFlip::both) std::swap(low.y, high.y);
            geometry.addQuad({x, -shareOf(pivot()).y * cell.y, cell.x, cell.y}, Rect::between(low, high), drawnColor());
        }
        x += cell.x + eachOffset;
    }
}

#pragma once
#include "engine/core/Core.h"

namespace engine {

class Texture;

/// What a widget draws, in the space of its object: quads that show parts of one texture.
struct WidgetGeometry {
    struct Vertex {
        Vec2 position;
        Vec2 uv;
        Color color;
    };

    /// `uv` is the part of the texture; a negative width or height mirrors it.
    void addQuad(const Rect& place, const Rect& uv, Color color) { addQuad(place, uv, color, color); }
    void addQuad(const Rect& place, const Rect& uv, Color bottom, Color top);
    /// Four of them make a quad: bottom left, top left, top right, bottom right.
    void addVertex(Vec2 position, Vec2 uv, Color color);
    Rect bounds() const;

    List<Vertex> vertices;
    Ref<Texture> texture;
    /// What the content asks for, unless the widget names a shader itself; empty for the plain one.
    std::string shader;
    /// Keeps its origin on whole pixels of its panel, so that text stays sharp.
    bool snapsToPixels = false;
};

} // namespace engine

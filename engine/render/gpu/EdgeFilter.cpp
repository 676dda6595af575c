#include "engine/render/gpu/EdgeFilter.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"
#include "engine/render/gpu/Painter.h"

namespace engine {

void EdgeFilter::apply(const Rect& pixels) {
    const Vec2 size = Display::size(), share{1 / size.x, 1 / size.y};
    if (!copy || copy->size() != size) copy.emplace(Display::width(), Display::height());
    copy->bindAsTarget();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, copy->width(), copy->height(), 0, 0, copy->width(), copy->height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);

    Material filter(Shader::named("Engine/SmoothEdges"));
    filter.uvScale = pixels.size() * share;
    filter.uvOffset = pixels.min() * share;
    Painter({.pixels = pixels})
        .paint({.mesh = &*Mesh::quad(),
                .material = &filter,
                .toWorld = Mat4::placing({}, {}, {2, 2, 1}),
                .texture = &*copy});
}

} // namespace engine

/*
 * Copies the whole window into a texture of the same size and paints that copy back over the given
 * pixels with the smoothing shader, as a shader can't read the picture it draws to.
 */
#include "engine/render/gpu/EdgeFilter.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"
#include "engine/render/gpu/Painter.h"

namespace engine {

void EdgeFilter::apply(const Rect& pixels) {
    if (!copy || copy->size() != Display::size()) copy.emplace(Display::width(), Display::height());
    copy->bindAsTarget();
    // Binding the copy may move the reading side as well, and the blit has to read from the
    // window.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, copy->width(), copy->height(), 0, 0, copy->width(), copy->height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);

    const Material filter(Shader::named("Engine/SmoothEdges"));
    Painter({.pixels = pixels})
        .paint({.mesh = &*Mesh::quad(),
                .material = &filter,
                .toWorld = Mat4::placing({}, {}, {2, 2, 1}),
                .texture = &*copy});
}

} // namespace engine

/*
 * Keeps a texture that is both drawn into and read back. Control passes through bindAsTarget,
 * whose first call makes the framebuffer and attaches the colour and depth storage; later calls
 * only bind it. Without graphics, drawFrom does nothing and capture answers a transparent image.
 */
#include "engine/render/RenderTexture.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"
#include "engine/render/gpu/Painter.h"

namespace engine {

DESCRIBE(RenderTexture, ("private"), framebuffer, depthBuffer)

RenderTexture::RenderTexture(int width, int height) : Texture(std::max(width, 1), std::max(height, 1)) {}

void RenderTexture::drawFrom(const Texture& source, const Material* through) {
    if (&source == this) throw Fault("A texture can't be drawn into itself.");
    if (!Display::hasGraphics()) return;
    const Material plain(Shader::named("Engine/Copy"));
    Painter painter({.target = this, .pixels = Rect::between({}, size())});
    painter.clear(Color::clear);
    painter.paint({.mesh = &*Mesh::quad(),
                   .material = through ? through : &plain,
                   .toWorld = Mat4::placing({}, {}, {2, 2, 1}),
                   .texture = &source});
}

Image RenderTexture::capture() const {
    Image image = Image::filled(width(), height(), Color::clear);
    if (!Display::hasGraphics()) return image;
    bindAsTarget();
    glReadPixels(0, 0, width(), height(), GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // Goes back to the default framebuffer, or later drawing would land in this texture.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // The driver hands over the bottom row first, while an image starts with its top row.
    image.flipRows();
    return image;
}

void RenderTexture::bindAsTarget() const {
    const bool isNew = framebuffer.ensure();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.id());
    if (!isNew) return;
    // Gives the texture its storage, filled with transparent pixels, before it is attached.
    bind();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle.id(), 0);
    depthBuffer.ensure();
    glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer.id());
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width(), height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depthBuffer.id());
    // glClear leaves depth alone while depth writes are masked off, and new storage holds
    // undefined depths.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

} // namespace engine

/*
 * Keeps an offscreen framebuffer with multisampled colour and depth, as large as the window, and
 * copies parts of it into the window. `prepare` allocates the storage again when the window's size
 * or the sample count has changed. A frame then goes through `bind`, the drawing and `resolve`.
 */
#include "engine/render/gpu/SmoothCanvas.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"

namespace engine {

namespace {

/// Depths can only be copied between buffers of one format.
GLenum depthFormatOfWindow() {
    GLint stencilKind = GL_NONE;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_STENCIL, GL_FRAMEBUFFER_ATTACHMENT_OBJECT_TYPE,
                                          &stencilKind);
    return stencilKind == GL_NONE ? GL_DEPTH_COMPONENT24 : GL_DEPTH24_STENCIL8;
}

} // namespace

bool SmoothCanvas::prepare(int samples) {
    if (!framebuffer.ensure() && size == Display::size() && sampleCount == samples) return isComplete;
    size = Display::size();
    sampleCount = samples;
    const auto attach = [this](GpuHandle& buffer, GLenum format, GLenum attachment) {
        buffer.ensure();
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.id());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, sampleCount, format, Display::width(), Display::height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer.id());
    };
    // Asking for the format binds the window's framebuffer, so it has to precede `bind`; otherwise
    // the attachments below would be aimed at the window.
    const GLenum depthFormat = depthFormatOfWindow();
    bind();
    attach(colors, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depths, depthFormat, GL_DEPTH_ATTACHMENT);
    return isComplete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
}

void SmoothCanvas::bind() const { glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.id()); }

void SmoothCanvas::resolve(const Rect& pixels) const {
    // The edges are truncated, not the width: two rectangles that meet at x = 10.6 both use 10
    // there, so no gap opens between them.
    const int left = truncateToInt(pixels.x), right = truncateToInt(pixels.max().x);
    const int bottom = truncateToInt(pixels.y), top = truncateToInt(pixels.max().y);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer.id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // OpenGL blits depth only with GL_NEAREST. The window stays bound for drawing afterwards.
    for (const GLbitfield buffer : {GL_COLOR_BUFFER_BIT, GL_DEPTH_BUFFER_BIT})
        glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, buffer, GL_NEAREST);
}

} // namespace engine

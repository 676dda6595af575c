/*
 * Makes, checks and deletes driver objects of six kinds behind one interface. An id counts only
 * together with the context it was made in, so after a change of display the handle is empty and
 * `ensure` makes a new object.
 */
#include "engine/render/gpu/GpuHandle.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"

namespace engine {

bool GpuHandle::exists() const noexcept {
    // A new context can give out the same numbers again, so an id from an older one might name a
    // stranger's object.
    return driverId && Display::hasGraphics() && context == Display::contextNumber();
}

bool GpuHandle::ensure() {
    if (exists()) return false;
    context = Display::contextNumber();
    switch (kind) {
    case Kind::texture: glGenTextures(1, &driverId); break;
    case Kind::buffer: glGenBuffers(1, &driverId); break;
    case Kind::vertexArray: glGenVertexArrays(1, &driverId); break;
    case Kind::framebuffer: glGenFramebuffers(1, &driverId); break;
    case Kind::renderbuffer: glGenRenderbuffers(1, &driverId); break;
    case Kind::program: driverId = glCreateProgram(); break;
    }
    return true;
}

void GpuHandle::release() noexcept {
    if (exists()) switch (kind) {
        case Kind::texture: glDeleteTextures(1, &driverId); break;
        case Kind::buffer: glDeleteBuffers(1, &driverId); break;
        case Kind::vertexArray: glDeleteVertexArrays(1, &driverId); break;
        case Kind::framebuffer: glDeleteFramebuffers(1, &driverId); break;
        case Kind::renderbuffer: glDeleteRenderbuffers(1, &driverId); break;
        case Kind::program: glDeleteProgram(driverId); break;
        }
    // An id whose context is gone is dropped without a driver call.
    driverId = 0;
}

} // namespace engine

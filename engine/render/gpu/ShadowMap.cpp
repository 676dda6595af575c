/*
 * Draws the depth of shadow casters as a directional light sees them, into a square texture around
 * the region ahead of the camera. `draw` places the map, gathers the casters in it, and paints
 * them with a depth-only shader. It also sets `light`, `worldToMap` and `pixelSize`, which the
 * painter needs to read the map afterwards.
 */
#include "engine/render/gpu/ShadowMap.h"

#include "engine/display/OpenGl.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/gpu/Painter.h"

namespace engine {

namespace {

/// Moves the map by whole pixels only, which keeps the shadows' edges from crawling as the camera moves.
Vec3 snappedToPixels(Vec3 point, Quat lightRotation, float pixelSize) {
    // Measured in pixels along the light's axes, so rounding x and y lands on whole pixels: at a
    // pixel size of 0.1, 3.14 becomes 31.4, then 31, and so 3.1. Depth isn't rounded, as it moves
    // no edges.
    const Vec3 inLight = lightRotation.inverse() * point / pixelSize;
    return lightRotation * Vec3{std::round(inLight.x), std::round(inLight.y), inLight.z} * pixelSize;
}

bool castsShadow(const DrawList::Entry* entry) { return entry->draw.material->shader()->castsShadows; }

} // namespace

bool ShadowMap::draw(const Light& sun, const Camera& camera) {
    const int size = GraphicsQuality::shadowMapSize();
    const float radius = GraphicsQuality::shadowDistance;
    if (size == 0 || radius <= 0) return false;
    light = &sun;
    // The map spans the radius to both sides: a radius of 50 on 1000 pixels gives 0.1.
    pixelSize = 2 * radius / size;

    const Quat rotation = sun.object().rotation();
    // The centre lies ahead of the camera, as little of what is behind it can be seen. With a
    // radius of 40 it is 30 ahead.
    const Vec3 center =
        snappedToPixels(camera.object().position() + camera.object().forward() * (0.75f * radius), rotation, pixelSize);
    const Viewpoint fromLight{.worldToView = viewFrom(center, rotation),
                              .projection = orthographicProjection({radius, radius}, -3 * radius, 3 * radius),
                              .pixels = {0, 0, static_cast<float>(size), static_cast<float>(size)}};
    const Mat4 worldToClip = fromLight.projection * fromLight.worldToView;
    // Clip space runs from -1 to 1, texture coordinates and depth from 0 to 1, so everything is
    // halved and moved by a half.
    worldToMap = Mat4::placing(Vec3::one / 2, {}, Vec3::one / 2) * worldToClip;

    const Frustum view(worldToClip);
    const LayerMask layers{sun.shadowLayers.bits & camera.layers.bits};
    casters.begin(center, rotation, true);
    for (Renderer* renderer : Renderer::running())
        if (renderer->castsShadows && layers.has(renderer->object().layer())) casters.gather(*renderer, view);
    casters.finish();
    // By now `light` and `worldToMap` are new while the texture still holds an older drawing, so
    // after false the map must not be used.
    if (std::ranges::none_of(casters.entries(), castsShadow)) return false;

    Painter painter(fromLight);
    // The painter has bound the window, having no target, and has set the viewport to the map's
    // size. This swaps the framebuffer and keeps that viewport.
    bindAsTarget(size);
    painter.clear(std::nullopt);
    const Ref<Shader> depthOnly = Shader::named("Engine/Depth");
    for (const DrawList::Entry* entry : casters.entries())
        if (castsShadow(entry)) painter.paintWith(*depthOnly, entry->draw);
    return true;
}

void ShadowMap::bind() const { glBindTexture(GL_TEXTURE_2D, depthTexture.id()); }

void ShadowMap::bindAsTarget(int size) {
    framebuffer.ensure();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer.id());
    // `ensure` has to run first, whatever the size. When it made a new texture, storage, settings
    // and attachment are all missing, even if the size is the same.
    if (!depthTexture.ensure() && size == allocatedSize) return;
    allocatedSize = size;
    bind();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, nullptr);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    // Reading the texture now gives the result of a depth comparison, which linear filtering
    // blends between neighbouring pixels.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depthTexture.id(), 0);
    const GLenum none = GL_NONE;
    // There is no colour attachment, so drawing and reading of colour are turned off for the
    // framebuffer to count as complete.
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
}

} // namespace engine

/*
 * Turns a camera's draw list into driver calls, by way of a short-lived `Painter` that binds the
 * target when made and the window when destroyed. For each draw, `paintWith` gathers the light,
 * derives the feature bits from it, makes the fitting program current, fills its uniforms, sets
 * the blend, depth and culling state, and draws the mesh. `paintScene` sets the order around that:
 * shadow map first, then opaque draws, sky, transparent draws and edge smoothing. The draw list,
 * shadow map and smoothing buffers are static, so all cameras share them.
 */
#include "engine/render/gpu/Painter.h"

#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/gpu/EdgeFilter.h"
#include "engine/render/gpu/Program.h"
#include "engine/render/gpu/ShadowMap.h"
#include "engine/render/gpu/SmoothCanvas.h"

namespace engine {

namespace {

// Used by lit shaders when no directional light falls on the draw. The direction has length 1, as
// 0.36² + 0.8² + 0.48² = 1.
constexpr Vec4 standInSunColor{0.55f, 0.53f, 0.48f};
constexpr Vec4 towardsStandInSun{0.36f, 0.8f, -0.48f};
/// Shaders get the time modulo this, as a float would grow too coarse.
constexpr double timePeriodSeconds = 3600;

Vec4 asVector(Color color) { return {color.r, color.g, color.b, color.a}; }

void enableIf(GLenum capability, bool wanted) { (wanted ? glEnable : glDisable)(capability); }

// Viewport and scissor take the same four numbers. Both are set, so that the scissor is right
// whenever its test is turned on.
void setViewport(const Rect& pixels) {
    for (const auto limit : {glViewport, glScissor})
        limit(truncateToInt(pixels.x), truncateToInt(pixels.y), truncateToInt(pixels.width),
              truncateToInt(pixels.height));
}

// The first running directional light that shares at least one layer with the mask, or null.
// `findIf` gives a pointer to the list's slot, hence the second dereference.
const Light* sunFor(LayerMask layers) {
    Light* const* found = Light::running().findIf([layers](const Light* light) {
        return light->kind == LightKind::directional && (light->layers.bits & layers.bits);
    });
    return found ? *found : nullptr;
}

/// What stays of a colour at distance d is clamp(x * d + y) * exp2(-z * d - (w * d)^2), whatever the mode.
Vec4 fogShapeOf(const Atmosphere& air) {
    // exp(-k * d) equals exp2(-k * log2(e) * d). In the squared mode the factor ends up inside the
    // square, so its root is taken.
    constexpr float log2OfE = 1.442695f;
    // The floor keeps the division finite when the fog ends where it starts, or before. With a
    // start of 10 and an end of 60, x is -0.02 and y is 1.2: at distance 10 all of the colour
    // stays, at 35 half, at 60 none.
    const float span = std::max(air.fogEnd - air.fogStart, 1e-3f);
    if (air.fogMode == FogMode::linear) return {-1 / span, air.fogEnd / span, 0, 0};
    if (air.fogMode == FogMode::exponential) return {0, 1, air.fogDensity * log2OfE, 0};
    return {0, 1, 0, air.fogDensity * std::sqrt(log2OfE)};
}

void setClip(const Program& program, const ClipArea& clip) {
    // A softness of 0 becomes a sharpness of 10000, which is a hard edge without a division by
    // zero.
    const auto sharpness = [](float softness) { return 1 / std::max(softness, 1e-4f); };
    program.set(Uniform::clipRect, Vec4{clip.rect.x, clip.rect.y, clip.rect.max().x, clip.rect.max().y});
    program.set(Uniform::clipSharpness, Vec4{sharpness(clip.softness.x), sharpness(clip.softness.y)});
}

float distanceBetween(Vec3 point, const Bounds& box) {
    // How far a value lies outside a range, and 0 within it. For 5 and the range 1 to 3 it is
    // max(-4, 2, 0) = 2.
    const auto gap = [](float value, float least, float most) { return std::max({least - value, value - most, 0.f}); };
    return Vec3{gap(point.x, box.min.x, box.max.x), gap(point.y, box.min.y, box.max.y),
                gap(point.z, box.min.z, box.max.z)}
        .length();
}

/// A camera that draws over another's picture has to draw where that picture is.
bool wantsSmoothEdges(const Camera& camera) {
    const bool beginsPicture = camera.clear == CameraClear::sky || camera.clear == CameraClear::color;
    return beginsPicture && !camera.target && !camera.orthographic;
}

} // namespace

Viewpoint Viewpoint::of(const Camera& camera) {
    return {camera.worldToView(), camera.projection(), camera.target.get(), camera.pixelRect()};
}

// Every ordinary view mirrors, since the world is left-handed and view space is not.
Painter::Painter(const Viewpoint& viewpoint)
    : worldToClip(viewpoint.projection * viewpoint.worldToView), eye(viewpoint.worldToView.inverse().translation()),
      isMirrored(!mirrors(viewpoint.worldToView)), target(viewpoint.target) {
    if (viewpoint.target) viewpoint.target->bindAsTarget();
    else glBindFramebuffer(GL_FRAMEBUFFER, 0);
    setViewport(viewpoint.pixels);
    // Clears ignore the viewport, but a scissor makes them slower.
    const Rect whole = Rect::between({}, viewpoint.target ? viewpoint.target->size() : Display::size());
    // When the test is on, `clear` wipes only this viewpoint's part of the target and leaves the
    // rest of the picture.
    enableIf(GL_SCISSOR_TEST, viewpoint.pixels != whole);
}

Painter::~Painter() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    setViewport(Rect::between({}, Display::size()));
}

void Painter::clear(std::optional<Color> color) {
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    // The driver's depth mask applies to clears too. The last draw may have turned it off, and the
    // depth would then keep its old values.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0));
}

void Painter::paintScene(const Camera& camera) {
    static DrawList list;
    static ShadowMap shadowMap;
    static SmoothCanvas canvas;
    static EdgeFilter edgeFilter;
    const Light* sun = sunFor(camera.layers);
    // Has to come before this camera's painter is made: the shadow map uses a painter of its own,
    // which changes the framebuffer and the viewport and leaves the window bound.
    const bool hasShadows = sun && sun->shadowLayers.bits && shadowMap.draw(*sun, camera);
    camera.gather(list);

    const int samples = GraphicsQuality::edgeSamples(Display::drawsInSoftware());
    // The canvas is prepared only if it is wanted. Should that fail, the scene is drawn straight
    // to the window.
    const bool isSmooth = samples > 0 && wantsSmoothEdges(camera) && canvas.prepare(samples);
    Painter painter(Viewpoint::of(camera));
    // The painter's constructor has just bound the window, so the canvas can take its place only
    // now.
    if (isSmooth) canvas.bind();
    painter.shadows = hasShadows ? &shadowMap : nullptr;
    if (camera.clear == CameraClear::depth) painter.clear(std::nullopt);
    else if (camera.clear != CameraClear::nothing) painter.clear(camera.background);

    // One iterator runs through both loops. This relies on the list having its opaque entries
    // first: the sky goes in where they end, so that transparent draws blend over it.
    auto entry = list.entries().begin();
    for (; entry != list.entries().end() && (*entry)->isOpaque(); ++entry) painter.paintEntry(**entry);
    const Ref<Material>& sky = Atmosphere::currentOrDefault().sky;
    if (sky && camera.clear == CameraClear::sky && !camera.orthographic) painter.paintSky(*sky);
    for (; entry != list.entries().end(); ++entry) painter.paintEntry(**entry);
    // The filter reads the window, so the canvas has to be resolved into it first.
    if (isSmooth) canvas.resolve(camera.pixelRect());
    if (GraphicsQuality::filtersEdges(Display::drawsInSoftware()) && wantsSmoothEdges(camera))
        edgeFilter.apply(camera.pixelRect());
}

void Painter::paintEntry(const DrawList::Entry& entry) {
    const Material& material = *entry.draw.material;
    paintWith(*material.shader(), entry.draw, &entry);
    // The outline is a second pass over the same mesh. It gets no entry, so no lights are looked
    // up for it.
    if (material.has("_Outline") && material.number("_Outline") > 0)
        paintWith(*Shader::named("Engine/Outline"), entry.draw);
}

// A shader that isn't a sky's would make a box around the camera, and hide the scene.
void Painter::paintSky(const Material& sky) {
    if (sky.shader()->source != "Sky") return logErrorOnce("The material \"", sky.name, "\" is no sky.");
    paint({.mesh = &*Mesh::cube(), .material = &sky, .toWorld = Mat4::placing(eye)});
}

void Painter::paintWith(const Shader& shader, const Draw& draw, const DrawList::Entry* entry) {
    const Material& material = *draw.material;
    // The draw's own texture wins over the material's.
    const Texture* texture = draw.texture ? draw.texture : material.texture().get();
    const Illumination light = shader.lit && entry ? illuminate(*entry) : Illumination();
    // The bits pick the compiled variant: a textured draw in fog, with no other feature, has 1 + 4
    // = 5.
    unsigned features = light.features;
    if (texture && shader.has(Material::mainTextureProperty)) features |= featureTextured;
    if (draw.clip) features |= featureClipped;
    if (shader.lit && Atmosphere::currentOrDefault().fog) features |= featureFogged;

    // `use` makes the program current, which the `set` calls below depend on, as uniforms go to
    // the current program.
    const Program& program = Program::use(shader, features);
    program.set(Uniform::toWorld, draw.toWorld);
    program.set(Uniform::worldToClip, worldToClip);
    program.set(Uniform::eye, withW(eye, 1));
    // The remainder is taken in double precision and only then narrowed: 7205.5 seconds become
    // 5.5.
    program.set(Uniform::time, Vec4{static_cast<float>(std::fmod(Clocks::scaled.now(), timePeriodSeconds))});
    program.set(Uniform::uvTransform,
                Vec4{material.uvScale.x, material.uvScale.y, material.uvOffset.x, material.uvOffset.y});
    if (draw.clip) setClip(program, *draw.clip);
    if (shader.lit) setLight(program, light);
    program.setProperties(material, texture, target);
    setState(shader, draw.toWorld);
    draw.mesh->draw(draw.range.value_or(IndexRange{0, draw.mesh->indices.size()}));
}

Painter::Illumination Painter::illuminate(const DrawList::Entry& entry) const {
    const Renderer& renderer = *entry.renderer;
    // The sun is looked up for this object's layer alone, so it can differ from the one that
    // `paintScene` chose for the whole camera.
    const int layer = renderer.object().layer();
    Illumination light{.sun = sunFor({1u << layer}), .lightMapArea = renderer.lightMapArea};
    if (light.sun) {
        const bool isTinted = !light.sun->untintedLayers.has(layer);
        light.sunColor = isTinted ? light.sun->color * Atmosphere::currentOrDefault().sunlight : light.sun->color;
    }
    // The map holds the shadows of one light. An object lit by another sun must not use it.
    if (shadows && shadows->light == light.sun && renderer.receivesShadows) light.features |= featureShadowed;

    const List<Ref<Texture>>& lightMaps = Atmosphere::currentOrDefault().lightMaps;
    // An index outside the list means no light map, and an empty slot is treated the same.
    if (lightMaps.hasIndex(renderer.lightMapIndex)) light.lightMap = lightMaps[renderer.lightMapIndex].get();
    if (light.lightMap) light.features |= featureLightMapped;
    addPointLights(light, layer, entry.bounds);
    return light;
}

// Keeps the lamps whose range reaches the box, nearest first, and takes at most `maxPointLights`
// of them. The list is shared by all calls, so it has to be emptied first.
void Painter::addPointLights(Illumination& light, int layer, const Bounds& bounds) {
    static List<std::pair<float, const Light*>> near;
    near.clear();
    for (const Light* lamp : Light::running()) {
        if (lamp->kind != LightKind::point || !lamp->layers.has(layer)) continue;
        const Vec3 place = lamp->object().position();
        // Reach is measured to the box but order to its centre, so a lamp at the end of a long
        // wall still counts, though it may rank behind others.
        if (distanceBetween(place, bounds) < lamp->range) near.add({distance(place, bounds.center()), lamp});
    }
    std::sort(near.begin(), near.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (int i = 0; i < std::min(near.size(), maxPointLights); ++i) {
        const Light& lamp = *near[i].second;
        // w is the inverse square of the range: 0.04 for a range of 5, so that squared distance
        // times w is 1 at the limit. The range can't be 0 here, since a distance was found to be
        // less than it.
        light.pointPlaces[i] = withW(lamp.object().position(), 1 / (lamp.range * lamp.range));
        light.pointColors[i] = asVector(lamp.color) * lamp.intensity;
        // The first lamp sets one bit and any further lamp adds the other, so three lamps give 32
        // + 64 = 96.
        light.features |= i == 0 ? featurePointLit : featureManyPoints;
    }
}

void Painter::setLight(const Program& program, const Illumination& light) const {
    const Atmosphere& air = Atmosphere::currentOrDefault();
    program.set(Uniform::ambient, asVector(air.ambient));
    program.set(Uniform::fogColor, asVector(air.fogColor));
    program.set(Uniform::fogShape, fogShapeOf(air));
    program.set(Uniform::sunColor, light.sun ? asVector(light.sunColor) * light.sun->intensity : standInSunColor);
    // A light shines along its forward axis, so the way to it is the opposite. The w of 0 marks a
    // direction, not a place.
    program.set(Uniform::toSun, light.sun ? withW(-light.sun->object().forward(), 0) : towardsStandInSun);
    program.set(Uniform::pointPlaces, light.pointPlaces);
    program.set(Uniform::pointColors, light.pointColors);
    if (light.features & featureShadowed) {
        program.set(Uniform::worldToShadow, shadows->worldToMap);
        program.set(Uniform::shadowShape, Vec4{light.sun->shadowStrength, shadows->pixelSize});
        // Binding goes to the active unit, so the unit has to be chosen first.
        glActiveTexture(GL_TEXTURE0 + Program::shadowUnit);
        shadows->bind();
    }
    if (light.lightMap) {
        program.set(Uniform::lightMapArea, light.lightMapArea);
        glActiveTexture(GL_TEXTURE0 + Program::lightMapUnit);
        light.lightMap->bind();
    }
}

// A target's alpha tells how much of it has been covered; light that is added covers nothing.
void Painter::setState(const Shader& shader, const Mat4& toWorld) const {
    enableIf(GL_BLEND, shader.blend != BlendMode::opaque);
    // With `alpha`, drawing at 0.5 over a coverage of 0.5 gives 0.5 + 0.5 * 0.5 = 0.75. The
    // remaining modes take the colour as already multiplied by its alpha, hence the factor of one.
    if (shader.blend == BlendMode::additive) glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    else
        glBlendFuncSeparate(shader.blend == BlendMode::alpha ? GL_SRC_ALPHA : GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                            GL_ONE_MINUS_SRC_ALPHA);
    enableIf(GL_DEPTH_TEST, shader.depth != DepthMode::ignore);
    // Equal depth passes, so a later pass over the same surface isn't rejected. `behind` draws
    // only where something nearer has been drawn.
    glDepthFunc(shader.depth == DepthMode::behind ? GL_GREATER : GL_LEQUAL);
    glDepthMask(shader.depth == DepthMode::write);
    enableIf(GL_CULL_FACE, shader.sides != Sides::both);
    glCullFace(shader.sides == Sides::back ? GL_FRONT : GL_BACK);
    // Each mirroring turns the winding of triangles around, and two cancel out. In an ordinary
    // view `isMirrored` is false, so an unmirrored object has clockwise fronts, and one scaled by
    // -1 along one axis has counterclockwise ones.
    glFrontFace(isMirrored == mirrors(toWorld) ? GL_CW : GL_CCW);
}

} // namespace engine

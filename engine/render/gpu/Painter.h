#pragma once
#include "engine/render/DrawList.h"

namespace engine {

class Camera;
class Light;
class Program;
class RenderTexture;
class ShadowMap;

/// From where, and to where, a painter draws. By default, the square from -1 to 1 fills the pixels.
struct Viewpoint {
    static Viewpoint of(const Camera& camera);

    Mat4 worldToView = Mat4::placing({}, {}, {1, 1, -1});
    Mat4 projection;
    const RenderTexture* target = nullptr; ///< the window when there is none
    Rect pixels;
};

/// Turns draws into calls of the graphics driver. It needs a display, takes the driver's state as unknown, and leaves
/// the window as the place to draw to.
///
/// A painter lives for one picture. `paintScene` makes that of a camera: the shadow map, the opaque draws, the sky, and
/// then all that is transparent. Which lights, fog and light map fall on a draw is looked up here, for each one anew,
/// and decides which variant of its shader runs (see `ProgramFeature`). The order of the draws comes from the
/// `DrawList`, and is kept.
class Painter {
public:
    /// Draws all that the camera sees, with shadows and sky.
    static void paintScene(const Camera& camera);

    explicit Painter(const Viewpoint& viewpoint);
    Painter(const Painter&) = delete;
    ~Painter();

    /// Clears the depth, and with a colour the picture too.
    void clear(std::optional<Color> color);
    void paint(const Draw& draw) { paintWith(*draw.material->shader(), draw); }
    /// With another shader than the material's. Without an entry, it is lit like any place in no shadow.
    void paintWith(const Shader& shader, const Draw& draw, const DrawList::Entry* entry = nullptr);

private:
    static constexpr int maxPointLights = 4;

    /// The light that falls on one draw.
    struct Illumination {
        const Light* sun = nullptr;
        Color sunColor;
        const Texture* lightMap = nullptr;
        Vec4 lightMapArea;
        unsigned features = 0;
        std::array<Vec4, maxPointLights> pointPlaces{}, pointColors{};
    };

    void paintEntry(const DrawList::Entry& entry);
    void paintSky(const Material& sky);
    Illumination illuminate(const DrawList::Entry& entry) const;
    static void addPointLights(Illumination& light, int layer, const Bounds& bounds);
    void setLight(const Program& program, const Illumination& light) const;
    void setState(const Shader& shader, const Mat4& toWorld) const;

    Mat4 worldToClip;
    Vec3 eye;
    bool isMirrored;
    const RenderTexture* target;
    const ShadowMap* shadows = nullptr;
};

} // namespace engine

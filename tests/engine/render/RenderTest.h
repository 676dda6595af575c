#pragma once
#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "tests/support/EngineTest.h"

/// Within what eight bits a channel and a driver's rounding allow.
MATCHER_P(LooksLike, expected, "looks like " + testing::PrintToString(expected)) {
    return std::max({std::fabs(arg.r - expected.r), std::fabs(arg.g - expected.g), std::fabs(arg.b - expected.b)}) <
           0.025f;
}

/// A small screen, and a camera that shows one world unit as one pixel, with the origin in the middle.
class RenderTest : public EngineTest {
protected:
    static constexpr int side = 100;
    static constexpr Color magenta{1, 0, 1};

    RenderTest() {
        Display::resize(side, side);
        camera = spawn("Eye at=0,0,-100\n + Camera orthographic halfHeight=50")->get<Camera>();
    }
    ~RenderTest() override { Display::resize(960, 640); }

    /// A square that faces the camera. The texts are an object's settings and a material's.
    Ref<MeshRenderer> square(std::string_view place, std::string_view material) {
        return spawn(concat("Square ", place, "\n + MeshRenderer shape=quad material={", material, "}"))
            ->get<MeshRenderer>();
    }

    /// The pixel whose lower left corner is that far from the middle.
    static Color at(const Image& image, int x, int y) {
        return image.at(image.width / 2 + x, image.height / 2 - 1 - y);
    }

    Ref<Camera> camera;
};

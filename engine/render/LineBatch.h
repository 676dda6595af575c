#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Camera;

/// Coloured lines in the world that are drawn once, over what a camera has drawn.
class LineBatch {
public:
    /// Shows a line in this frame, through the main camera: for looking into a calculation.
    static void showLine(Vec3 start, Vec3 end, Color color);

    void add(Vec3 start, Vec3 end, Color color);
    /// Draws and forgets them; for a handler of the camera's `drawn`.
    void flush(Camera& camera);
    void clear();

private:
    Ref<Mesh> lines;
    Ref<Material> material;
};

} // namespace engine

/*
 * Gathers the ends of lines in a mesh that `flush` hands to a camera and then empties, so each
 * line is drawn once.
 */
#include "engine/render/LineBatch.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

LineBatch linesOfThisFrame;

void drawLinesOfThisFrame(Camera& camera) { linesOfThisFrame.flush(camera); }

// Lines that no camera has flushed would otherwise turn up in a later frame.
const FrameHook forgetLines(FramePhase::input, [] { linesOfThisFrame.clear(); });
const FrameHook releaseLines(FramePhase::shutdown, [] { linesOfThisFrame = {}; });

} // namespace

void LineBatch::showLine(Vec3 start, Vec3 end, Color color) {
    const Ref<Camera> camera = Camera::main();
    if (!camera) return;
    camera->drawn.addOnce(drawLinesOfThisFrame);
    linesOfThisFrame.add(start, end, color);
}

void LineBatch::add(Vec3 start, Vec3 end, Color color) {
    if (!lines) lines = make<Mesh>();
    for (const Vec3 point : {start, end}) {
        // The index is taken before its vertex is added, so a second line gets 2 and 3.
        lines->indices.add(lines->vertices.size());
        lines->vertices.add({point, {}, color});
    }
}

void LineBatch::flush(Camera& camera) {
    if (!lines || lines->vertices.empty()) return;
    if (!material) material = Material::withShader("Lines/Colored Blended");
    lines->topology = MeshTopology::lines;
    // `add` fills the lists directly, which the mesh can't notice by itself.
    lines->markChanged();
    camera.drawExtra({.mesh = lines.get(), .material = material.get()});
    clear();
}

void LineBatch::clear() {
    if (lines) lines->clear();
}

} // namespace engine

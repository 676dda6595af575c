#include "engine/devgui/Diagnostics.h"

#include "engine/animation/AnimationClip.h"
#include "engine/assets/Resources.h"
#include "engine/audio/SoundClip.h"
#include "engine/display/Display.h"
#include "engine/display/OpenGl.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"

#include <fstream>
#include <malloc.h>
#include <set>
#include <unistd.h>

namespace engine::Diagnostics {

std::string processorName() {
    std::ifstream facts("/proc/cpuinfo");
    for (std::string line; std::getline(facts, line);)
        if (line.starts_with("model name")) return std::string(trim(line.substr(line.find(':') + 1)));
    return "unknown";
}

std::int64_t privateBytes() {
    std::int64_t all = 0, resident = 0, shared = 0;
    std::ifstream("/proc/self/statm") >> all >> resident >> shared;
    return (resident - shared) * sysconf(_SC_PAGESIZE);
}

std::int64_t heapBytesInUse() { return mallinfo2().uordblks + mallinfo2().hblkhd; }
std::int64_t heapBytesReserved() { return mallinfo2().arena + mallinfo2().hblkhd; }

Dictionary<std::string, std::string> graphicsFacts() {
    if (!Display::hasGraphics()) return {};
    const auto text = [](GLenum name) { return reinterpret_cast<const char*>(glGetString(name)); };
    const auto number = [](GLenum name) {
        GLint value = 0;
        glGetIntegerv(name, &value);
        return concat(value);
    };
    return {{"graphicsDeviceName", text(GL_RENDERER)},       {"graphicsDeviceVendor", text(GL_VENDOR)},
            {"graphicsDeviceVersion", text(GL_VERSION)},     {"graphicsShaderLevel", text(GL_SHADING_LANGUAGE_VERSION)},
            {"maxTextureSize", number(GL_MAX_TEXTURE_SIZE)}, {"maxSamples", number(GL_MAX_SAMPLES)}};
}

std::int64_t bytesOf(const Object& asset) {
    constexpr std::int64_t bytesOfAPixel = 4, bytesOfASample = 2;
    if (const auto* texture = dynamic_cast<const Texture*>(&asset))
        return bytesOfAPixel * texture->width() * texture->height();
    if (const auto* sound = dynamic_cast<const SoundClip*>(&asset))
        return bytesOfASample * sound->channels * truncateToInt(sound->lengthSeconds() * sound->sampleRate);
    std::int64_t bytes = 0;
    if (const auto* clip = dynamic_cast<const AnimationClip*>(&asset))
        for (const Track& track : clip->tracks()) bytes += track.keys.size() * sizeof(Track::Key);
    return bytes;
}

List<Ref<Object>> loadedObjects() {
    List<Ref<Object>> objects = Resources::loaded();
    for (const Ref<SceneObject>& root : World::roots())
        root->visitTree([&objects](SceneObject& each) {
            objects.add(&each);
            objects.append(each.components());
        });
    // Meshes are parts of their models' files, so only their renderers tell of them.
    std::set<const Mesh*> known;
    const auto addOnce = [&](const Ref<Mesh>& mesh) {
        if (mesh && known.insert(mesh.get()).second) objects.add(mesh);
    };
    for (const Ref<MeshRenderer>& renderer : World::all<MeshRenderer>(Search::includeInactive)) addOnce(renderer->mesh);
    for (const Ref<SkinRenderer>& renderer : World::all<SkinRenderer>(Search::includeInactive)) addOnce(renderer->mesh);
    return objects;
}

} // namespace engine::Diagnostics

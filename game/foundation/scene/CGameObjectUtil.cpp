#include "game/foundation/scene/CGameObjectUtil.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/SoundClip.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "game/assets/ReadAssetFile.h"
#include "game/foundation/logging/GUtDebug.h"

DESCRIBE(CGameObjectUtil, ("private"), counted)

namespace {

using ResourceUse = CGameObjectUtil::ResourceUse;

struct ResourceCounter {
    const char* title;
    const char* releasedNotice;
    Dictionary<std::string, int> counts;
};

/// In the order of `ResourceUse::Kind`. The textures that everything shares start one high, so that they stay.
ResourceCounter resourceCounters[] = {
    {"texture",
     "tex releaseed : ",
     {{"Default-Particle", 1}, {"alhpa_0", 1}, {"alpha_50", 1}, {"alpha_60", 1}, {"black", 1}, {"white", 1}}},
    {"audio", "audio releaseed : "},
    {"animate", "animation releaseed : "},
};

ResourceCounter& CounterOf(const ResourceUse& use) { return resourceCounters[static_cast<int>(use.kind)]; }

/// Parents first, and siblings from the last to the first.
template<class F> void WalkHierarchy(SceneObject& object, F&& visit, int depth = 0) {
    visit(object, depth);
    for (int i = object.children().size() - 1; i >= 0; --i) WalkHierarchy(*object.children()[i], visit, depth + 1);
}

template<class P> Ref<SceneObject> FindBelow(const SceneObject& object, P matches) {
    if (const Ref<SceneObject>* child = object.children().findIf(matches)) return *child;
    for (int i = object.children().size() - 1; i >= 0; --i)
        if (Ref<SceneObject> found = FindBelow(*object.children()[i], matches)) return found;
    return nullptr;
}

Ref<SceneObject> FindByText(const Ref<SceneObject>& top, std::string SceneObject::* field, std::string_view sought) {
    const auto matches = [&](const Ref<SceneObject>& object) { return (*object).*field == sought; };
    return matches(top) ? top : FindBelow(*top, matches);
}

void AddTextureUse(List<ResourceUse>& uses, const Ref<Material>& material) {
    if (const Ref<Texture> texture = material ? material->texture() : nullptr)
        uses.add({ResourceUse::Kind::texture, texture->name, texture});
}

/// No one type of component plays sounds: any may hold one in a field.
void AddSoundUses(List<ResourceUse>& uses, Component& component) {
    const auto addIfSound = [&uses](const AnyRef& reference) {
        if (auto* sound = dynamic_cast<SoundClip*>(reference.bound()))
            uses.add({ResourceUse::Kind::audio, sound->name, sound});
    };
    for (const Member& member : component.runtimeType().members())
        if (member.isInstanceField()) member.type->eachReference(member.placeIn(&component), addIfSound);
}

List<ResourceUse> ResourceUsesOf(SceneObject& top) {
    List<ResourceUse> uses;
    WalkHierarchy(top, [&uses](SceneObject& object, int) {
        if (const Ref<ClipPlayer> player = object.get<ClipPlayer>())
            for (const Ref<ClipState>& state : player->states()) uses.add({ResourceUse::Kind::animation, state->name});
        for (const Ref<Component>& component : object.components()) AddSoundUses(uses, *component);
        if (const Ref<Renderer> renderer = object.get<Renderer>()) {
            AddTextureUse(uses, renderer->material());
            for (const Ref<Material>& material : renderer->materials) AddTextureUse(uses, material);
        }
    });
    return uses;
}

void CountUp(const List<ResourceUse>& uses) {
    for (const ResourceUse& use : uses) ++CounterOf(use).counts[use.name];
}

/// What is left; 0 for a name that was never counted.
int CountDown(const ResourceUse& use) {
    int* count = CounterOf(use).counts.find(use.name);
    return count ? --*count : 0;
}

void ReleaseUses(const List<ResourceUse>& uses) {
    for (const ResourceUse& use : uses) {
        if (CountDown(use) >= 1) continue;
        GLib::GUtDebug::Print(CounterOf(use).releasedNotice + use.name);
        if (use.asset) Resources::unload(use.asset.get());
    }
}

} // namespace

Ref<SceneObject> CGameObjectUtil::FindObjectWithTag(const Ref<SceneObject>& tran, std::string_view sTag) {
    return FindByText(tran, &SceneObject::tag, sTag);
}

Ref<SceneObject> CGameObjectUtil::FindObjectWithName(const Ref<SceneObject>& tran, std::string_view sName) {
    return FindByText(tran, &SceneObject::name, sName);
}

void CGameObjectUtil::ActiveOnChild(const Ref<SceneObject>& go, bool bActive) {
    for (const Ref<SceneObject>& child : List(go->children())) child->setActive(bActive);
}

bool CGameObjectUtil::LoadTexture(std::string_view path, Ref<Texture>& tex, bool bReleaseOld) {
    if (bReleaseOld && tex) Resources::unload(tex.get());
    tex = ReadAssetFile::Load<Texture>(path);
    return tex != nullptr;
}

void CGameObjectUtil::CountResource(const Ref<SceneObject>& go) { CountUp(ResourceUsesOf(*go)); }

void CGameObjectUtil::ReleaseResCount(const Ref<SceneObject>& go) {
    for (const ResourceUse& use : ResourceUsesOf(*go)) CountDown(use);
}

void CGameObjectUtil::ReleaseObj(const Ref<SceneObject>& go) { ReleaseUses(ResourceUsesOf(*go)); }

void CGameObjectUtil::Release() { CounterOf({ResourceUse::Kind::texture}).counts.clear(); }

void CGameObjectUtil::Report() {
    for (const ResourceCounter& counter : resourceCounters) {
        GLib::GUtDebug::Print(formatText("===={0}", counter.title));
        for (const auto& [name, count] : counter.counts)
            GLib::GUtDebug::Print(formatText("   {0,6}  {1}", count, name));
    }
}

void CGameObjectUtil::ListObjectHierarchy(const Ref<SceneObject>& go) {
    WalkHierarchy(*go, [](SceneObject& object, int depth) {
        GLib::GUtDebug::Print(
            formatText("{0} {1} {2}", std::string(depth, '+'), object.name, object.runtimeType().name));
    });
}

void CGameObjectUtil::ListGameObjectStrut() {
    const auto printWithCount = [](SceneObject& object, int depth) {
        int count = 0;
        object.visitTree([&count](SceneObject&) { ++count; });
        GLib::GUtDebug::Print(formatText("{0} {1} ( {2} )", std::string(depth, '+'), object.name, count));
    };
    for (const Ref<SceneObject>& root : World::roots()) WalkHierarchy(*root, printWithCount);
    for (const Ref<Object>& loaded : Resources::loaded())
        if (const Ref<SceneObject> top = loaded.as<SceneObject>()) WalkHierarchy(*top, printWithCount);
}

void CGameObjectUtil::whenCreated() {
    counted = ResourceUsesOf(object());
    CountUp(counted);
}

void CGameObjectUtil::whenDestroyed() { ReleaseUses(counted); }

void CGameObjectUtil::PrintMiss(const SceneObject& top, const Type& wanted) {
    GLib::GUtDebug::Print(concat("can't find ", wanted.name, " in ", top.name));
}

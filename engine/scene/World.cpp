/*
 * Finds objects by walking the trees under `Stage::roots` with a test, and keeps the table that
 * ties layer numbers to names. The searches by name and by tag share one walk; those for a single
 * object take its first hit, so they cost as much as a full search. Layer masks given by name are
 * resolved through the table, which is filled from a text asset when first needed.
 */
#include "engine/scene/World.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Stage.h"

namespace engine {

namespace {

bool answersTo(const SceneObject& object, std::string_view path) {
    // Compares from the last part upwards: for `UIShop/BuyButton` the object must answer to
    // BuyButton and its parent to UIShop. What lies above that doesn't matter, and each part may
    // be a copy.
    const std::string_view wanted = fileNameOf(path);
    if (!object.name.starts_with(wanted)) return false;
    if (object.name != wanted && object.name.substr(wanted.size()) != cloneSuffix) return false;
    return wanted == path || (object.parent() && answersTo(*object.parent(), path.substr(0, path.rfind('/'))));
}

template<class P> List<Ref<SceneObject>> allObjectsThat(Search search, P matches) {
    List<Ref<SceneObject>> found;
    const auto collect = [&](SceneObject& object) {
        if (matches(object)) found.add(&object);
    };
    // An inactive root is passed over with all that is below it, unless the search includes
    // inactive ones.
    for (const Ref<SceneObject>& root : Stage::roots)
        if (root->isActive() || search == Search::includeInactive) root->visitTree(collect, search);
    return found;
}

Ref<SceneObject> firstOf(const List<Ref<SceneObject>>& objects) { return objects.empty() ? nullptr : objects.front(); }

const Dictionary<int, std::string>& layerNames() {
    static Dictionary<int, std::string> names;
    // An empty table is loaded again at the next call, so a failed load isn't final.
    if (!names.empty()) return names;
    if (const auto file = Resources::load<TextAsset>("Layers"))
        for (const std::string& line : split(file->text, "\n")) {
            const std::size_t blank = line.find(' ');
            // `8 Effects` gives names[8] = "Effects". A line that doesn't begin with a number is
            // skipped; of two with the same number the later counts.
            if (const auto number = parseInt(line.substr(0, blank))) names[*number] = trim(line.substr(blank + 1));
        }
    return names;
}

Value readLayerMask(const void* place, const ValueType&) { return static_cast<const LayerMask*>(place)->bits; }

void writeLayerMask(void* place, const Value& value, const ValueType&) {
    LayerMask& mask = *static_cast<LayerMask*>(place);
    // An integer is the bits themselves, not the number of a layer: 5 means layers 0 and 2. A
    // single name is treated as a list of one.
    if (const auto bits = value.toInteger()) mask = {static_cast<std::uint32_t>(*bits)};
    else mask = LayerMask::of(valueAs<List<std::string>>(value.isList() ? value : ValueList{value}));
}

} // namespace

const List<Ref<SceneObject>>& World::roots() noexcept { return Stage::roots; }

Ref<SceneObject> World::find(std::string_view nameOrPath, Search search) {
    return firstOf(allNamed(nameOrPath, search));
}

List<Ref<SceneObject>> World::allNamed(std::string_view nameOrPath, Search search) {
    return allObjectsThat(search, [&](const SceneObject& object) { return answersTo(object, nameOrPath); });
}

Ref<SceneObject> World::findWithTag(std::string_view tag) { return firstOf(allWithTag(tag)); }

List<Ref<SceneObject>> World::allWithTag(std::string_view tag) {
    return allObjectsThat(Search::activeOnly, [&](const SceneObject& object) { return object.tag == tag; });
}

bool World::send(std::string_view objectName, std::string_view operation, const ValueList& arguments) {
    const Ref<SceneObject> receiver = find(objectName);
    // Only the first of several objects with that name is asked. A missing receiver and one that
    // refuses end in the same log entry.
    if (receiver && receiver->send(operation, arguments)) return true;
    logError("Nobody took the message ", operation, " for \"", objectName, "\".");
    return false;
}

int layerNumber(std::string_view name) {
    for (const auto& layer : layerNames())
        if (layer.value == name) return layer.key;
    return -1;
}

std::string layerName(int number) { return layerNames().valueOr(number); }

LayerMask LayerMask::of(const List<std::string>& names) {
    LayerMask mask{0};
    for (const std::string& name : names) {
        // A default mask has all bits set, so `has` tests just the range: it rejects the -1 of an
        // unknown name and numbers above 31, by which `1u` can't be shifted.
        if (!LayerMask().has(layerNumber(name))) throw Fault(concat("There is no layer \"", name, "\"."));
        mask.bits |= 1u << layerNumber(name);
    }
    return mask;
}

// Initialized at compile time, so static objects elsewhere can use it whatever the order of their
// construction.
constinit const ValueType TypeOf<LayerMask>::value{ValueType::Form::integer, "LayerMask", sizeof(LayerMask),
                                                   readLayerMask, writeLayerMask};

} // namespace engine

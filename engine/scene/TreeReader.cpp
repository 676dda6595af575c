/*
 * Turns parsed tree text into dormant objects for templates and scenes. `TreeBuilder` goes through
 * the nodes from the top: for each it makes an object, empty or copied from another template,
 * applies the settings, adds or amends components and descends to the children. Nothing is active
 * meanwhile, so no creation handlers run. A fault in one setting, component or child is logged
 * with its line, and building goes on with the next; text that can't be parsed, or a template
 * without exactly one top, fails as a whole.
 */
#include "engine/scene/TreeReader.h"

#include "engine/assets/Resources.h"
#include "engine/scene/FieldBinder.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/TreeText.h"
#include "engine/scene/World.h"

#include <bit>

namespace engine {

namespace {

/// Builds all objects and components first and sets fields afterwards, so that a field may name any object.
class TreeBuilder {
public:
    explicit TreeBuilder(std::string_view file) : file(file) {}

    Ref<SceneObject> build(const TreeNode& top) {
        const Ref<SceneObject> object = makeObject(top, top.name, nullptr);
        fill(*object, top);
        for (const Declared& declared : components) setFields(declared);
        return object;
    }

private:
    struct Declared {
        Ref<Component> component;
        // Points into the caller's nodes, which must stay in place until `build` returns.
        const TreeNode* node;
        bool isNew; ///< false when it came with an included template, which has bound its fields
    };

    static const TreeSetting* settingOf(const TreeNode& node, std::string_view name) {
        return node.settings.findIf([&](const TreeSetting& setting) { return setting.name == name; });
    }

    template<class F> void reporting(int line, const SceneObject& object, std::string_view subject, F step) const {
        try {
            step();
        } catch (const Fault& fault) {
            logError(file, " line ", line, ", ", object.path(), ", ", subject, ": ", fault.what());
        }
    }

    Ref<SceneObject> makeObject(const TreeNode& node, std::string name, const Ref<SceneObject>& parent) {
        const TreeSetting* from = settingOf(node, "from");
        const Ref<SceneObject> included = from ? Resources::find<SceneObject>(from->value.text()) : nullptr;
        if (from && !included)
            logError(file, " line ", from->line, ", ", name, ": There is no template \"", from->value.text(), "\".");

        // An empty object stands in for a missing template, so the rest of the node is still read
        // and its faults are reported too.
        const Ref<SceneObject> object = included ? copyDormant(*included) : SceneObject::createDormant({});
        object->name = std::move(name);
        if (!parent) return object;
        // This ends the child's own dormancy; it stays inactive because its parent is.
        object->setParent(parent, Keep::localPose);
        // Layer 0 counts as not chosen: under a parent on layer 5 such a tree moves to 5 as a
        // whole, while an included template on layer 3 stays there.
        if (object->layer() == 0) object->setLayerOfTree(parent->layer());
        return object;
    }

    void fill(SceneObject& object, const TreeNode& node) {
        for (const TreeSetting& setting : node.settings)
            reporting(setting.line, object, setting.name, [&] { apply(object, setting); });

        // What an included template brought is amended by naming it again.
        const List<Ref<Component>> includedComponents = object.components();
        for (const TreeNode& component : node.components)
            reporting(component.line, object, component.name, [&] { declare(object, component, includedComponents); });
        // Children from an included template have the indexes below this count. If it brought two,
        // a child added from the text gets index 2, so naming that one again makes another instead
        // of amending it. A path such as `Row/0` leads deeper and amends whatever it finds.
        const int includedCount = object.children().size();
        for (const TreeNode& child : node.children) {
            const Ref<SceneObject> named = object.find(child.name);
            if (named && (named->parent() != &object || named->siblingIndex() < includedCount)) fill(*named, child);
            else reporting(child.line, object, child.name, [&] { addChildren(object, child); });
        }
    }

    void addChildren(SceneObject& parent, const TreeNode& node) {
        // A path that `find` couldn't follow ends up here; it can't be the name of a new child.
        if (containsText(node.name, "/")) throw Fault("There is no such object.");
        const TreeSetting* repeat = settingOf(node, "repeat");
        const TreeSetting* step = settingOf(node, "step");
        // A `repeat` of 3 on `Row{}` makes Row0, Row1 and Row2; 0 makes none.
        for (int i = 0; i < (repeat ? valueAs<short>(repeat->value) : 1); ++i) {
            const Ref<SceneObject> child = makeObject(node, replaceAll(node.name, "{}", concat(i)), &parent);
            fill(*child, node);
            // Comes after `fill`, which sets the position from `at`. With y at 10 and a step of
            // -40 the children stand at 10, -30 and -70.
            if (step) child->setLocalPosition(child->localPosition() + valueAs<Vec3>(step->value) * i);
        }
    }

    // Counting the zeros below a mask's lowest bit turns it into a layer number: bits 1000 give 3.
    // A `turn` of one number goes round the forward axis. `from`, `repeat` and `step` are read
    // while objects are made and only let through here.
    static void apply(SceneObject& object, const TreeSetting& setting) {
        const auto& [name, value, line] = setting;
        if (name == "at") object.setLocalPosition(valueAs<Vec3>(value));
        else if (name == "turn")
            object.setLocalEuler(value.isList() ? valueAs<Vec3>(value) : Vec3::forward * valueAs<float>(value));
        else if (name == "scale") object.setLocalScale(scaleOf(value));
        else if (name == "tag") object.tag = value.text();
        else if (name == "layer") object.setLayerOfTree(std::countr_zero(LayerMask::of({value.text()}).bits));
        else if (name == "off") object.setActive(!value.flag());
        else if (name != "from" && name != "repeat" && name != "step")
            throw Fault("An object has at, turn, scale, tag, layer, off, from, repeat and step.");
    }

    static Vec3 scaleOf(const Value& value) {
        if (!value.isList()) return Vec3::one * valueAs<float>(value);
        return value.list().size() == 2 ? withZ(valueAs<Vec2>(value), 1) : valueAs<Vec3>(value);
    }

    void declare(SceneObject& object, const TreeNode& node, const List<Ref<Component>>& included) {
        const Type* type = Type::find(node.name);
        if (!type) throw Fault("There is no such type.");
        // `included` holds only what was there before this text, so naming a new type twice adds
        // two components, while an included one is amended both times.
        const Ref<Component>* known =
            included.findIf([&](const Ref<Component>& each) { return each->runtimeType().is(*type); });
        components.add({known ? *known : object.add(*type), &node, !known});
    }

    void setFields(const Declared& declared) const {
        Component& component = *declared.component;
        const FieldBinder binder(component.object());
        const auto subject = [&](std::string_view field) { return concat(declared.node->name, ".", field); };
        for (const TreeSetting& setting : declared.node->settings)
            reporting(setting.line, component.object(), subject(setting.name),
                      [&] { binder.set(component, setting.name, setting.value); });
        // Only a new component has its unset fields bound by name; binding an included one again
        // could replace what its own template set.
        if (!declared.isNew) return;
        for (const Member& member : component.runtimeType().members())
            if (FieldBinder::bindsByName(member) && !settingOf(*declared.node, member.name))
                reporting(declared.node->line, component.object(), subject(member.name),
                          [&] { binder.bindByName(component, member); });
    }

    const std::string_view file;
    List<Declared> components;
};

Result<Ref<Object>> readTemplateFile(const AssetFile& file) {
    const Result<Ref<SceneObject>> tree = readTemplate(file.bytes, file.file);
    if (!tree) return Failure{tree.error()};
    (*tree)->name = fileNameOf(file.path);
    return Ref<Object>(*tree);
}

const AssetFormat templateFormat(described<SceneObject>, {".tree"}, readTemplateFile);

} // namespace

Result<Ref<SceneObject>> readTemplate(std::string_view text, std::string_view file) {
    const Result<List<TreeNode>> tops = parseTreeText(text);
    if (!tops) return Failure{tops.error()};
    if (tops->empty()) return Failure{"there is no object in it"};
    if (tops->size() > 1) return Failure{concat("line ", (*tops)[1].line, ": a template has one object at its top")};
    return TreeBuilder(file).build(tops->front());
}

Result<Ref<SceneObject>> readScene(std::string_view text, std::string_view file) {
    Result<List<TreeNode>> tops = parseTreeText(text);
    if (!tops) return Failure{tops.error()};
    // A scene may have several objects at its top or none, so a holder named after the file takes
    // them as children until `releaseChildrenIntoScene` dissolves it.
    TreeNode holder;
    holder.name = withoutExtension(fileNameOf(file));
    holder.children = std::move(*tops);
    return TreeBuilder(file).build(holder);
}

} // namespace engine

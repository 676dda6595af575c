#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// Turns the words of a template into the values of fields: names into objects, paths into assets, operations into
/// handlers. What doesn't fit raises a `Fault`. Internal to the scene layer.
class FieldBinder {
public:
    /// Names are looked up from `home` outwards.
    explicit FieldBinder(SceneObject& home) : home(home) {}

    void set(Object& target, std::string_view field, const Value& written) const;

    /// True for a field that refers into the tree, or holds a list of such references.
    static bool bindsByName(const Member& member);
    /// Binds the field to the nearest descendant of its own name; a list, to that descendant's children.
    void bindByName(Object& target, const Member& member) const;

private:
    Value resolve(const ValueType& type, const Value& written) const;
    Ref<Object> resolveReference(const Type& wanted, const Value& written) const;
    Ref<Object> findInTree(const Type& wanted, const std::string& path) const;
    Ref<Object> partOf(SceneObject& object, const Type& wanted, const ValueMap& groupFields = {}) const;
    Action findHandler(const std::string& operation) const;

    SceneObject& home;
};

} // namespace engine

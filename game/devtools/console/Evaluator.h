#pragma once
#include "game/foundation/Engine.h"

/// Works out one expression of the console: a type's name, then members, each after a dot and perhaps with an index.
///
///     Screen.width                         reads a member, or calls an operation
///     Camera.fieldOfView 40                writes one. A component's type stands for its first instance
///     t.children[0].name                   goes on from `CommandLine::target`
///     Mathf.Max(float,float) 61 6.9        chooses among overloads
///
/// What goes wrong raises a `Fault` with a message for the developer.
class Evaluator {
public:
    /// Follows the path as far as it names fields and properties. That calls no operation and makes nothing.
    explicit Evaluator(std::string_view expression);

    /// The type that the whole path leads to; nullptr when it has none that is described.
    const Type* TypeReached() const { return m_unreached.empty() ? m_type : nullptr; }
    /// Lists what the path leads to.
    std::string Dump() const;
    /// Reads or writes the last member, calls it, or lists a bare type. With `saves`, an object or a list that a call
    /// answers becomes the target. `succeeded` is cleared when no overload takes the arguments.
    std::string Call(const List<std::string>& arguments, bool saves, bool& succeeded);

private:
    /// False when it names no field or property.
    bool Step(const std::string& segment);
    /// A member that isn't class-level needs the path to have led to an object.
    void RequireOwner(const Member& member) const;
    void Reach(Value value, const ValueType* declared);
    std::string ListMembers() const;
    std::string ListMethods() const;
    void Assign(const std::string& word);
    List<const Member*> Candidates(std::string_view name) const;
    std::string Invoke(const Member& method, const ValueList& arguments, bool saves) const;

    std::string m_path;
    /// What stood in parentheses.
    std::optional<List<std::string>> m_parameterTypes;
    List<std::string> m_unreached;

    /// Where the path has led: a value, the type that it was declared with, and the described type of that object.
    Value m_value;
    const ValueType* m_declared = nullptr;
    const Type* m_type = nullptr;
    /// The last member, whose it is, and the indexes that followed it.
    const Member* m_member = nullptr;
    Ref<Object> m_owner;
    List<std::string> m_indexes;
};

#pragma once
#include "engine/core/types/ValueType.h"

#include <typeinfo>

namespace engine {

/// How functions of one signature are called with values.
struct Signature {
    Value (*call)(void* self, AnyMethod method, const Value* arguments);
    const ValueType* const* parameters;
    int count;
    const ValueType* result;
};

/// What templates do with a field or property.
enum class MemberRole : std::uint8_t {
    authored, ///< set by templates and copied by cloning; a scene reference that stays unbound is reported
    optional, ///< the same, but it may stay unbound
    internal, ///< run-time state: templates and cloning leave it alone, and tools count it as not public
};

/// A field, property or operation of a described type.
struct Member {
    const char* name;
    MemberRole role = MemberRole::authored;
    const ValueType* type = nullptr; ///< of a field or property
    std::ptrdiff_t offset = 0;
    void* address = nullptr; ///< of a class-level member
    AnyMethod method{};
    AnyMethod setter{};
    const Signature* signature = nullptr; ///< of an operation or of a property's getter
    const Signature* setting = nullptr;

    bool isOperation() const noexcept { return !type; }
    bool isProperty() const noexcept { return setting; }
    /// A field that every object has its own of.
    bool isInstanceField() const noexcept { return type && !signature && !address; }
    void* placeIn(const Object* object) const noexcept;

    /// These raise a `Fault` for a value that doesn't fit. `object` may be nullptr for a class-level member.
    Value get(Object* object) const;
    void set(Object* object, const Value& value) const;
    /// Surplus arguments are ignored.
    Value call(Object* object, const ValueList& arguments = {}) const;
};

class MemberCollector;

/// A class or enumeration as it is known at run time. Describe.h tells how a class takes part.
///
/// It lists a class's fields and operations by name. That one list is how a template sets a field, how a copy gets
/// references to its own objects in place of the original's, how an operation is called by name, and how a destroyed
/// component lets go of what it holds. Game code seldom asks a `Type` anything itself.
class Type {
public:
    struct Enumerator {
        std::string_view name;
        std::int64_t number;
    };

    template<class T>
    Type(std::type_identity<T>, std::string_view name, void (*describe)(MemberCollector&),
         List<Enumerator> enumerators = {})
        : name(name), info(typeid(T)), size(sizeof(T)), enumerators(std::move(enumerators)), describe(describe) {
        if constexpr (std::derived_from<T, Object> && std::is_default_constructible_v<T>)
            maker = []() -> Ref<Object> { return make<T>(); };
        described<T> = this;
        enrol();
    }

    static const Type* find(std::string_view name) noexcept;
    static const List<const Type*>& all() noexcept;

    /// The nearest described base.
    const Type* base() const noexcept;
    /// The same type or one derived from it.
    bool is(const Type& other) const noexcept;
    bool canCreate() const noexcept { return maker; }
    Ref<Object> create() const;

    /// Inherited members first, then the type's own, as listed.
    const List<Member>& members() const;
    /// The type's own member of that name before an inherited one; nullptr when there is none.
    const Member* member(std::string_view name) const;
    /// The overload that fits the arguments best; one with fewer parameters when none takes them all.
    const Member* operation(std::string_view name, const ValueList& arguments = {}) const;
    /// The name of an enumeration's number; empty when it has none.
    std::string_view nameOf(std::int64_t number) const noexcept;

    /// The field after which the list leaves out something large enough to be a reference ("" before the first one).
    std::optional<std::string_view> gapInFields() const;

    const std::string_view name;
    const std::type_info& info;
    const std::size_t size;
    const List<Enumerator> enumerators;

private:
    void enrol();

    Ref<Object> (*maker)() = nullptr;
    void (*describe)(MemberCollector&);
    mutable std::optional<const Type*> knownBase;
    mutable std::optional<List<Member>> knownMembers;
};

/// The description of a described class or enumeration.
template<class T> const Type& typeOf() {
    if (!described<T>) throw Fault(std::string("This type is not described: ") + typeid(T).name());
    return *described<T>;
}

/// The name of a described enumeration's value; empty when it has none.
template<class T> std::string_view enumeratorName(T value) {
    return typeOf<T>().nameOf(static_cast<std::int64_t>(value));
}

/// Calls an operation by name. Raises a `Fault` when the object has none that fits.
Value callByName(Object& object, std::string_view operation, const ValueList& arguments = {});

/// Lets go of everything that the object's described fields hold: references, lists, texts, callbacks.
void clearReferences(Object& object);

} // namespace engine

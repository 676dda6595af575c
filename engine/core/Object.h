#pragma once
#include "engine/core/Fault.h"

#include <concepts>
#include <cstdint>
#include <utility>

namespace engine {

class Type;
template<class T> class Ref;

/// Base of everything that is shared: scene objects, components, model records, assets.
///
/// An object is made by `make<T>()` and lives until its last reference lets go. Scene objects and components can be
/// destroyed before that: references to them then compare equal to nullptr, while the memory stays valid.
/// References are counted without locks, so worker threads are handed plain data, never a reference.
class Object {
public:
    Object() noexcept = default;
    Object(const Object&) noexcept {}
    Object& operator=(const Object&) noexcept { return *this; }
    virtual ~Object() = default;

    bool isDestroyed() const noexcept { return gone_; }
    std::uint32_t useCount() const noexcept { return references_; }
    /// The described type nearest to the object's own class.
    const Type& runtimeType() const;

protected:
    void markDestroyed() noexcept { gone_ = true; }

private:
    friend class AnyRef;
    template<class T, class... A> friend Ref<T> make(A&&... arguments);

    /// Starts at 1, for whoever makes the object: an object on the stack is thus never deleted by a reference.
    std::uint32_t references_ = 1;
    bool gone_ = false;
};

/// The untyped part of every reference: counting and comparing are compiled only once.
class AnyRef {
public:
    AnyRef() noexcept = default;
    explicit AnyRef(const Object* target) noexcept : object(const_cast<Object*>(target)) {
        if (object) ++object->references_;
    }
    AnyRef(const AnyRef& other) noexcept : AnyRef(other.object) {}
    AnyRef(AnyRef&& other) noexcept : object(other.object) { other.object = nullptr; }
    AnyRef& operator=(AnyRef other) noexcept {
        Object* previous = object;
        object = other.object;
        other.object = previous;
        return *this;
    }
    ~AnyRef() {
        if (object && --object->references_ == 0) delete object;
    }

    /// True when the reference points at an object that has not been destroyed.
    explicit operator bool() const noexcept { return object && !object->gone_; }
    /// The object pointed at, also when it has been destroyed.
    Object* bound() const noexcept { return object; }

    friend bool operator==(const AnyRef& a, std::nullptr_t) noexcept { return !a; }
    friend bool operator==(const AnyRef& a, const Object* b) noexcept {
        return a.object == b || (!b && !a) || (!a.object && b->isDestroyed());
    }
    friend bool operator==(const AnyRef& a, const AnyRef& b) noexcept { return a == b.object; }

protected:
    Object* existing() const {
        if (!object) [[unlikely]]
            failOnEmptyReference();
        return object;
    }

private:
    Object* object = nullptr;
};

/// A counted reference to a T, which may be incomplete where the reference is declared.
/// Following an empty reference raises a `Fault`; following one to a destroyed object is harmless.
template<class T> class Ref : public AnyRef {
public:
    Ref() noexcept = default;
    Ref(std::nullptr_t) noexcept {}
    Ref(T* target) noexcept : AnyRef(target) {}
    template<class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(Ref<U> other) noexcept : AnyRef(std::move(other)) {}

    T& operator*() const { return *static_cast<T*>(existing()); }
    T* operator->() const { return static_cast<T*>(existing()); }
    /// The live object, or nullptr.
    T* get() const noexcept { return *this ? static_cast<T*>(bound()) : nullptr; }
    /// The same object seen as a U, or nothing when it is not one.
    template<class U> Ref<U> as() const noexcept { return dynamic_cast<U*>(bound()); }
};

template<class T, class... A> Ref<T> make(A&&... arguments) {
    T* made = new T(std::forward<A>(arguments)...);
    Ref<T> result(made);
    --static_cast<Object*>(made)->references_;
    return result;
}

} // namespace engine

#pragma once
#include "engine/core/List.h"
#include "engine/core/Object.h"

#include <type_traits>

namespace engine {

struct Member;
template<class Signature> class Callback;
template<class Signature> class Event;

/// A pointer to a member function of any object, whatever its signature.
struct AnyMethod {
    std::uintptr_t function = 0;
    std::uintptr_t adjustment = 0;
    friend bool operator==(const AnyMethod&, const AnyMethod&) = default;
};

/// The untyped part of a callback: its owner and what to call there.
class AnyCallback {
public:
    explicit operator bool() const noexcept { return code != nullptr; }
    /// The object that the callback is bound to, destroyed or not; nullptr for a free function.
    Object* target() const noexcept { return owner.bound(); }
    /// True when the callback is bound to an object that has been destroyed since.
    bool isOrphaned() const noexcept { return owner.bound() && !owner; }
    /// The described operation, when the callback was made by `callbackTo`.
    const Member* operation() const noexcept { return described; }

    /// Equal means: the same target and the same function, or copies of one lambda.
    friend bool operator==(const AnyCallback& a, const AnyCallback& b) noexcept {
        return a.target() == b.target() && a.closure.bound() == b.closure.bound() && a.method == b.method;
    }
    friend bool operator==(const AnyCallback& a, std::nullptr_t) noexcept { return !a; }

private:
    template<class> friend class Callback;
    friend Callback<void()> callbackTo(Object& target, const Member& operation);

    template<class F> struct Closure final : Object {
        explicit Closure(F lambda) : call(std::move(lambda)) {}
        F call;
    };

    AnyRef owner;
    AnyRef closure;
    AnyMethod method;
    const Member* described = nullptr;
    void (*code)() = nullptr;
};

/// A callable bound to the object it belongs to. That object's memory stays valid for as long as the callback exists,
/// so a call after the object was destroyed is harmless. Calling an empty callback raises a `Fault`.
///
///     button->onClick += {this, &Shop::buy};
///     button->onClick += {this, [this, i] { select(i); }};
template<class R, class... A> class Callback<R(A...)> : public AnyCallback {
    using Free = R (*)(A...);

public:
    Callback() noexcept = default;
    Callback(std::nullptr_t) noexcept {}

    /// A member function of `target`.
    template<class C, class D, class F>
        requires std::is_function_v<F> && std::derived_from<C, D> && std::is_invocable_v<F D::*, C*, A...>
    Callback(C* target, F D::* function) {
        using Erased = F Object::*;
        owner = AnyRef(target);
        method = __builtin_bit_cast(AnyMethod, static_cast<Erased>(function));
        setCode([](const AnyCallback& self, A... arguments) -> R {
            const auto bound = __builtin_bit_cast(Erased, self.method);
            return static_cast<R>((self.target()->*bound)(std::forward<A>(arguments)...));
        });
    }
    /// A lambda that belongs to `target`; nullptr when it captures nothing that can die.
    template<std::invocable<A...> F>
        requires std::is_class_v<F>
    Callback(const Object* target, F lambda) {
        owner = AnyRef(target);
        closure = make<Closure<F>>(std::move(lambda));
        setCode([](const AnyCallback& self, A... arguments) -> R {
            return static_cast<R>(static_cast<Closure<F>*>(self.closure.bound())->call(std::forward<A>(arguments)...));
        });
    }
    template<class C, class F>
        requires std::constructible_from<Callback, C*, F>
    Callback(const Ref<C>& target, F function) : Callback(&*target, std::move(function)) {}
    /// A free function or a lambda without captures. One that captures must name its owner.
    template<std::convertible_to<Free> F> Callback(F function) {
        method.function = reinterpret_cast<std::uintptr_t>(static_cast<Free>(function));
        setCode([](const AnyCallback& self, A... arguments) -> R {
            return reinterpret_cast<Free>(self.method.function)(std::forward<A>(arguments)...);
        });
    }

    /// Runs on a copy, so the callback may be replaced or cleared while it runs.
    R operator()(A... arguments) const { return call(AnyCallback(*this), std::forward<A>(arguments)...); }
    /// Calls the callback unless it is empty.
    void callIfSet(A... arguments) const {
        if (*this) (*this)(std::forward<A>(arguments)...);
    }

private:
    template<class> friend class Event;
    friend Callback<void()> callbackTo(Object& target, const Member& operation);
    using Code = R (*)(const AnyCallback&, A...);

    void setCode(Code typed) noexcept { code = reinterpret_cast<void (*)()>(typed); }
    static R call(const AnyCallback& self, A... arguments) {
        if (!self) [[unlikely]]
            failOnEmptyReference();
        return reinterpret_cast<Code>(self.code)(self, std::forward<A>(arguments)...);
    }
};

using Action = Callback<void()>;

/// A callback to a described operation without parameters; how templates wire buttons to handlers.
Action callbackTo(Object& target, const Member& operation);

} // namespace engine

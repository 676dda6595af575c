#pragma once
#include "engine/core/Callback.h"

namespace engine {

/// The untyped part of a handler list.
class AnyEvent {
public:
    bool empty() const noexcept { return size() == 0; }
    int size() const noexcept { return handlers ? handlers->list.size() : 0; }
    const AnyCallback& operator[](int index) const { return handlers->list[index]; }

    void clear() noexcept { handlers = nullptr; }
    /// Removes every handler that belongs to `owner`, lambdas included.
    void removeAllOf(const Object* owner);

protected:
    struct Handlers final : Object {
        List<AnyCallback> list;
    };

    void add(const AnyCallback& handler);
    void remove(const AnyCallback& handler);
    bool holds(const AnyCallback& handler) const noexcept;

    Ref<Handlers> handlers;

private:
    List<AnyCallback>& ownList();
};

/// An ordered list of handlers. The same handler may be added twice and then runs twice.
/// A handler ends with the component that it is bound to, so nobody has to sign off before being destroyed; one that
/// must outlive its component is bound to nullptr.
///
///     ThePlayer().fnUpdateUI += {this, &UIShop::RefreshUI};
///
/// It is raised over a snapshot, so handlers may add and remove handlers; one that fails ends the raising.
template<class... A> class Event<void(A...)> : public AnyEvent {
public:
    using Handler = Callback<void(A...)>;

    void operator+=(const Handler& handler) { add(handler); }
    /// Removes the last equal handler.
    void operator-=(const Handler& handler) { remove(handler); }
    bool contains(const Handler& handler) const noexcept { return holds(handler); }
    void addOnce(const Handler& handler) {
        if (!holds(handler)) add(handler);
    }
    /// Makes `handler` the only one.
    void set(const Handler& handler) {
        clear();
        add(handler);
    }

    void operator()(A... arguments) const {
        if (const Ref<Handlers> snapshot = handlers)
            for (const AnyCallback& handler : snapshot->list)
                if (!handler.isOrphaned()) Handler::call(handler, arguments...);
    }
};

} // namespace engine

#pragma once
#include "game/foundation/Engine.h"
#include "game/ui/framework/ShowWindowParam.h"

/// How the framework knows a screen without knowing its class: by its template. ScreenLinks.h lists them.
///
/// Screens lie on a higher floor, which the framework may not include. It opens them by their links, and so does
/// whoever only wants the window open. If a screen then has to be told something, such as the shop that it is to show,
/// its own source supplies the function for that (`ScreenPlug`). Who includes a screen anyway calls `ShowWindow<T>`.
class ScreenLink {
public:
    constexpr explicit ScreenLink(std::string_view templatePath) : path(templatePath) {}

    /// The paths of the links whose template is there while no screen has plugged in: each is a mistake.
    static List<std::string> Unplugged();

    /// Its template exists, and its screen has plugged in if it has to.
    bool IsBuilt() const;
    /// The same; one that isn't is named in the log.
    bool IsBuiltOrLog() const;
    /// The same, and the player is told too: for what the player has asked for.
    bool Require() const;

    /// Nothing when it isn't built, which the player is told, or when the window manager refuses it. A top window that
    /// has hidden for it is then shown again.
    Ref<SceneObject> Open(ShowWindowParam flags) const;
    /// Also nothing while it is anywhere on the stack.
    Ref<SceneObject> OpenOnce(ShowWindowParam flags) const;
    /// Opens it. When the player has come by way of it, closes the windows that lie above it instead.
    Ref<SceneObject> LeadTo(ShowWindowParam flags) const;
    /// An instance below the UI camera, outside the stack; nothing when it isn't built.
    Ref<SceneObject> Float() const;

    const std::string_view path;

protected:
    /// All links that take a plug.
    static List<const ScreenLink*>& Registry();

    bool awaitsPlug = false;
};

/// A link with an operation that the screen supplies by a `ScreenPlug`.
template<class... A> class ScreenCall : public ScreenLink {
public:
    using Operation = void (*)(A...);

    explicit ScreenCall(std::string_view templatePath) : ScreenLink(templatePath) {
        awaitsPlug = true;
        Registry().add(this);
    }
    ScreenCall(const ScreenCall&) = delete;
    ~ScreenCall() { Registry().remove(this); }

    void Plug(Operation supplied) {
        operation = supplied;
        awaitsPlug = !supplied;
    }
    /// Does nothing before the screen has plugged in.
    void Call(A... arguments) const {
        if (operation) operation(arguments...);
    }

private:
    Operation operation = nullptr;
};

/// A screen that is handed data once it is open.
template<class... A> class FilledScreen : public ScreenCall<SceneObject&, A...> {
public:
    using ScreenCall<SceneObject&, A...>::ScreenCall;

    /// Skips a window that didn't open, and answers the window.
    Ref<SceneObject> Fill(const Ref<SceneObject>& window, A... arguments) const {
        if (window) this->Call(*window, arguments...);
        return window;
    }
    Ref<SceneObject> Open(ShowWindowParam flags, A... arguments) const {
        return Fill(ScreenLink::Open(flags), arguments...);
    }
    Ref<SceneObject> OpenOnce(ShowWindowParam flags, A... arguments) const {
        return Fill(ScreenLink::OpenOnce(flags), arguments...);
    }
};

/// A screen whose model loads first: its operation runs the action when the data have arrived.
using LoadedScreen = ScreenCall<const Action&>;

/// Connects a screen to its link. Define one as a constant in the screen's source:
///
///     const ScreenPlug plug(ScreenLinks::Shop, [](SceneObject& window, int id) { window.get<UIShop>()->Init(id); });
struct ScreenPlug {
    template<class... A> ScreenPlug(ScreenCall<A...>& link, typename ScreenCall<A...>::Operation operation) {
        link.Plug(operation);
    }
};

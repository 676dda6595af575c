#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class UIPageManager;

/// Base of the full-screen layers that a `UIPageManager` stacks, such as those of the battle's HUD.
class UIPage : public Component {
public:
    virtual std::string Name() const = 0;
    /// The panel whose depth the stack sets.
    virtual Ref<Panel> PagePanel() const = 0;

    /// Once, when the manager first meets it.
    virtual void Initialize(UIPageManager& /*manager*/) {}
    /// Shows it above that page, which stays on show.
    virtual void Show(UIPage& topPage) { Show(topPage.object()); }
    virtual void Show(SceneObject& /*topPage*/) {}
    virtual void Hide() {}
    /// Hides it without its leaving the stack.
    virtual void FakeHiding() {}

private:
    static const Type description;
};

/// The bottom of every page stack; it stands for the scene's own panel.
class RootPage : public UIPage {
public:
    std::string Name() const override { return "_ROOT_"; }
    Ref<Panel> PagePanel() const override { return rootPanel; }

    Ref<Panel> rootPanel;

private:
    static const Type description;
};

/// A stack of pages, each 50 in front of the one below. A page is loaded once, and popping only hides it.
/// A name whose template has no page raises a `Fault`.
class UIPageManager : public Component {
public:
    using UIPage = ::UIPage;

    /// Loads these pages ahead, and begins the stack.
    void Initialize(const List<std::string>& names, const Ref<Panel>& rootPanel);

    Ref<UIPage> GetPage(const std::string& name);
    /// Takes a page in under its object's name; an earlier one of that name wins.
    Ref<UIPage> GetPage(UIPage& page);

    Ref<UIPage> PushPage(const std::string& name) { return PushOver(*GetPage(name), *Peek()); }
    Ref<UIPage> PushPage(UIPage& page) { return PushOver(*GetPage(page), *Peek()); }
    /// Shows it above the front page of the battle's HUD.
    Ref<UIPage> PushPageToFront(const std::string& name);

    /// Raises a `Fault` when only the root is left.
    void PopPage();
    /// Pops until the page at that place, counted from 0 above the root, is on top.
    void PopPagesTo(int to);
    /// Pops until that page, or the root, is on top.
    void PopPagesTo(const std::string& name);
    Ref<UIPage> Peek() const { return pageStack.empty() ? nullptr : pageStack.back(); }

    std::string uiPath = "UILocal/Prefabs/";

private:
    static const Type description;

    Ref<UIPage> Adopt(const std::string& name, UIPage& page);
    Ref<UIPage> PushOver(UIPage& page, UIPage& below);
    void RemoveTop();
    void ShowTop();

    Dictionary<std::string, Ref<UIPage>> pageMap;
    List<Ref<UIPage>> pageStack;
};

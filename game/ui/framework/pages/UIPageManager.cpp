#include "game/ui/framework/pages/UIPageManager.h"

#include "engine/widgets/Panel.h"
#include "game/assets/ReadAssetFile.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(UIPage)
DESCRIBE(RootPage, rootPanel)
DESCRIBE(UIPageManager, uiPath, ("private"), pageMap, pageStack)

void UIPageManager::Initialize(const List<std::string>& names, const Ref<Panel>& rootPanel) {
    for (const std::string& name : names) GetPage(name);
    const Ref<RootPage> rootPage = SceneObject::create("_ROOT_")->add<RootPage>();
    rootPage->rootPanel = rootPanel;
    pageStack.insert(0, rootPage);
}

Ref<UIPage> UIPageManager::GetPage(const std::string& name) {
    if (const Ref<UIPage> known = pageMap.valueOr(name)) return known;
    const Ref<SceneObject> source = ReadAssetFile::Load<SceneObject>(uiPath + name);
    if (!source || !source->get<UIPage>()) throw Fault(concat("There is no page \"", uiPath, name, "\"."));
    return Adopt(name, *instantiate(source)->get<UIPage>());
}

Ref<UIPage> UIPageManager::GetPage(UIPage& page) {
    const Ref<UIPage> known = pageMap.valueOr(page.object().name);
    return known ? known : Adopt(page.object().name, page);
}

Ref<UIPage> UIPageManager::Adopt(const std::string& name, UIPage& page) {
    pageMap[name] = &page;
    page.Initialize(*this);
    return &page;
}

Ref<UIPage> UIPageManager::PushPageToFront(const std::string& name) {
    return PushOver(*GetPage(name), Scene3D::Scene3DInstance()->GameUI->FrontPage());
}

Ref<UIPage> UIPageManager::PushOver(UIPage& page, UIPage& below) {
    constexpr int pageDepthStep = 50;
    pageStack.add(&page);
    page.Show(below);
    page.PagePanel()->setDepth(below.PagePanel()->depth() + pageDepthStep);
    return &page;
}

void UIPageManager::PopPage() {
    if (pageStack.size() < 2) throw Fault("Page stack empty.");
    RemoveTop();
    ShowTop();
}

void UIPageManager::PopPagesTo(int to) {
    while (pageStack.size() > std::max(to + 2, 1)) RemoveTop();
    ShowTop();
}

void UIPageManager::PopPagesTo(const std::string& name) {
    while (pageStack.size() > 1 && Peek()->Name() != name) RemoveTop();
    ShowTop();
}

void UIPageManager::RemoveTop() {
    Peek()->Hide();
    pageStack.removeLast();
}

void UIPageManager::ShowTop() {
    if (pageStack.size() > 1) Peek()->Show(*pageStack[pageStack.size() - 2]);
}

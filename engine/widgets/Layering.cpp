/*
 * Keeps the running panels and, when asked after a change, sorts them and their widgets from back
 * to front. Panels enlist when enabled and are dismissed when disabled. sortedPanels() first
 * brings them into tree order, then gathers widgets by walking the scene, and sorts by depth last,
 * so that tree order decides between equal depths.
 */
#include "engine/widgets/Layering.h"

#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

#include <tuple>

namespace engine {

namespace {

List<Ref<Panel>> runningPanels;
List<Ref<Panel>> panelsBackToFront;
std::uint32_t sortedVersion = 0;

/// Equal depths keep their order. A battle's numbers come and go in every frame, so this allocates nothing.
template<class T> void sortByDepth(List<Ref<T>>& elements) {
    static List<std::tuple<int, int, T*>> keyed;
    keyed.clear();
    // The index comes second in the key, so equal depths stay in place and the pointers are never
    // compared: depths 2, 0, 2 end up as the elements 1, 0, 2.
    for (const Ref<T>& element : elements) keyed.add({element->depth(), keyed.size(), &*element});
    if (std::ranges::is_sorted(keyed)) return;
    std::ranges::sort(keyed);
    // Their objects keep the elements alive meanwhile.
    for (int i = 0; i < keyed.size(); ++i) elements[i] = std::get<T*>(keyed[i]);
}

} // namespace

void Layering::enlist(Panel& panel) {
    runningPanels.add(&panel);
    markChanged();
}

void Layering::dismiss(Panel& panel) {
    runningPanels.remove(&panel);
    panelsBackToFront.remove(&panel);
    markChanged();
}

const List<Ref<Panel>>& Layering::sortedPanels() {
    if (std::exchange(sortedVersion, changeCount) == changeCount) return panelsBackToFront;

    std::ranges::sort(runningPanels,
                      [](const auto& a, const auto& b) { return comesBefore(a->object(), b->object()); });
    panelsBackToFront.clear();
    for (const Ref<Panel>& panel : runningPanels) {
        panel->widgets_.clear();
        if (panel->isShown()) panelsBackToFront.add(panel);
    }
    // Starting only from panels without one above hands over each widget once; the walk reaches
    // the nested panels' widgets as well.
    for (const Ref<Panel>& panel : runningPanels)
        if (!panel->panel()) gather(panel->object());
    for (const Ref<Panel>& panel : panelsBackToFront) sortByDepth(panel->widgets_);
    sortByDepth(panelsBackToFront);
    return panelsBackToFront;
}

void Layering::gather(SceneObject& top) {
    const auto handToPanels = [](const SceneObject& object) {
        for (const Ref<Component>& component : object.components()) {
            Widget* widget = component->isRunning() ? dynamic_cast<Widget*>(component.get()) : nullptr;
            // A widget whose nearest panel isn't running is dropped rather than given to one
            // further up, so a disabled panel hides its widgets.
            if (const Ref<Panel> panel = widget ? widget->panel() : nullptr; panel && panel->isRunning())
                panel->widgets_.add(widget);
        }
    };
    top.visitTree(handToPanels, Search::activeOnly);
}

bool Layering::comesBefore(const SceneObject& a, const SceneObject& b) {
    if (a.isWithin(b)) return false;
    if (b.isWithin(a)) return true;
    // Climbs to the two siblings under the nearest common ancestor, whose order decides. For
    // root/0/5 and root/2/1 it compares 0 with 2.
    const SceneObject* branchOfA = &a;
    while (branchOfA->parent() && !b.isWithin(*branchOfA->parent())) branchOfA = branchOfA->parent().get();
    const SceneObject* branchOfB = &b;
    while (branchOfB->parent() != branchOfA->parent()) branchOfB = branchOfB->parent().get();
    return branchOfA->siblingIndex() < branchOfB->siblingIndex();
}

} // namespace engine

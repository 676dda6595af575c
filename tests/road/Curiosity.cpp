#include "tests/road/Curiosity.h"

#include "engine/display/Display.h"
#include "engine/scene/Scenes.h"
#include "game/ui/framework/CUIWindow.h"

namespace {

List<std::string> openWindows() {
    List<std::string> names{Scenes::currentName()};
    for (const Ref<CUIWindow>& window : World::all<CUIWindow>()) names.add(std::string(window->runtimeType().name));
    return names;
}

std::string windowOf(const TouchArea& area) {
    const Ref<CUIWindow> window = area.object().getAbove<CUIWindow>();
    return window ? std::string(window->runtimeType().name) : Scenes::currentName();
}

std::string withoutDigits(std::string path) {
    std::erase_if(path, [](char letter) { return letter >= '0' && letter <= '9'; });
    return path;
}

bool isInReach(const TouchArea& area) {
    return Rect::between({}, Display::size()).contains(area.screenCenter()) && area.isReachable();
}

float novelty(int touches) { return std::pow(1.f + touches, -2.f); }

} // namespace

Ref<TouchArea> Curiosity::choose(Random& random, Reach reach) {
    const List<std::string> windows = openWindows();
    noteOutcome(windows);

    List<Ref<TouchArea>> areas, hidden;
    for (const Ref<TouchArea>& area : World::all<TouchArea>())
        if (area->isTouchable()) (isInReach(*area) ? areas : hidden).add(area);
    List<Ref<ScrollView>> views;
    for (const Ref<TouchArea>& area : areas) views.add(area->object().getAbove<ScrollView>());
    for (const Ref<TouchArea>& area : hidden)
        if (const auto view = area->object().getAbove<ScrollView>(); view && views.contains(view) && reach != Reach::now)
            areas.add(area);

    List<Offer> offers;
    Dictionary<std::string, float> noveltyByKind;
    for (const Ref<TouchArea>& area : areas) {
        // A dialog's buttons are new ones over each window.
        const bool isDialog = windowOf(*area) == "WindowDialog";
        const std::string path = concat(isDialog ? join(windows, " ") : "", area->object().path());
        const Offer& offer = offers.add({area, path, withoutDigits(path)});
        noveltyByKind[offer.kind] += novelty(touchesByPath.valueOr(path));
        if (List<std::string>& own = kindsByWindow[windowOf(*area)]; !own.contains(offer.kind)) own.add(offer.kind);
    }

    const Offer* chosen = nullptr;
    float total = 0;
    for (const Offer& offer : offers) {
        constexpr int lookAhead = 2;
        const float own = novelty(touchesByPath.valueOr(offer.path)), kin = noveltyByKind[offer.kind];
        const float weight = own / kin * (appeal(offer.kind, lookAhead) + std::min(kin, 1.f) / 10);
        total += weight;
        if (random.fraction() * total <= weight) chosen = &offer;
    }
    if (!chosen) return nullptr;
    if (!isInReach(*chosen->area)) return chosen->area;

    ++touchesByPath[chosen->path];
    ++kinds[lastKind = chosen->kind].touches;
    lastWindows = windows;
    return chosen->area;
}

void Curiosity::noteOutcome(const List<std::string>& windows) {
    const std::string touched = std::exchange(lastKind, "");
    if (touched.empty() || windows.size() < lastWindows.size()) return;
    for (const std::string& window : windows)
        if (!lastWindows.contains(window) && !kinds[touched].opens.contains(window)) kinds[touched].opens.add(window);
}

float Curiosity::appeal(const std::string& kind, int lookAhead) const {
    static const List<std::string> waysOut{"Close", "Back", "Cancel", "Mask", "Shade"};
    const bool leaves = waysOut.findIf([&](const std::string& word) { return containsText(fileNameOf(kind), word); });
    const Kind* known = kinds.find(kind);
    const float own = novelty(known ? known->touches : 0) / (leaves ? 10 : 1);
    if (!known || leaves || lookAhead == 0) return own;

    // What lies behind it counts for less each time that it is looked for in vain.
    float behind = 0;
    for (const std::string& window : known->opens)
        if (const List<std::string>* offered = kindsByWindow.find(window))
            for (const std::string& next : *offered) behind += appeal(next, lookAhead - 1);
    return own + std::min(behind, 6.f) / (1 + known->touches);
}

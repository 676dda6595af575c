#include "tests/road/Curiosity.h"

#include "engine/display/Display.h"
#include "game/ui/framework/WindowDialog.h"

namespace {

/// A dialog's buttons are new ones for each question.
std::string pathOf(const TouchArea& area) {
    const Ref<WindowDialog> dialog = area.object().getAbove<WindowDialog>();
    return concat(dialog ? unitRange(dialog->Text->text(), 0, 20) : "", area.object().path());
}

/// A button that stands by itself does something else when it says something else.
std::string kindOf(const TouchArea& area) {
    const Ref<Label> caption = area.object().getAbove<ScrollView>() ? nullptr : area.object().getBelow<Label>();
    std::string kind = pathOf(area);
    std::erase_if(kind, [](char each) { return each >= '0' && each <= '9'; });
    return concat(kind, ' ', caption ? caption->key() : "");
}

/// A way out, or a backing that only keeps touches from what lies behind it.
bool isDull(std::string_view kind) {
    static constexpr const char* names[] = {"Close", "BackButton", "Cancel", "Mask",
                                            "Shade", "Frame ",     "View ",  "Doors"};
    return std::ranges::any_of(names, [own = fileNameOf(kind)](const char* name) { return containsText(own, name); });
}

} // namespace

bool isInReach(const TouchArea& area) {
    return Rect::between({}, Display::size()).contains(area.screenCenter()) && area.isReachable();
}

Ref<TouchArea> Curiosity::next(Random& random) {
    look();
    const List<std::string> goals = newestUntried();
    const std::string kind = firstStepTo(goals, random);
    for (const std::string& goal : goals) kinds[goal].pursuits += goal == kind || !goals.contains(kind);
    return take(draw(random, [&](const Offer& offer) { return offer.kind == kind; }));
}

Ref<TouchArea> Curiosity::any(Random& random) {
    look();
    return take(draw(random, [](const Offer& offer) { return offer.isInReach; }));
}

void Curiosity::look() {
    const List<Offer> before = std::exchange(offers, {});
    List<Ref<ScrollView>> views;
    for (const Ref<TouchArea>& area : World::all<TouchArea>()) {
        if (!area->isTouchable()) continue;
        const bool canTouch = isInReach(*area);
        const Ref<ScrollView> view = area->object().getAbove<ScrollView>();
        if (canTouch && view) views.add(view);
        if (canTouch || view) offers.add({area, pathOf(*area), kindOf(*area), canTouch});
    }
    offers.removeIf([&](const Offer& offer) {
        return !offer.isInReach && !views.contains(offer.area->object().getAbove<ScrollView>());
    });

    Dictionary<std::string, int> members;
    const int knownBefore = kinds.size();
    for (const Offer& offer : offers) {
        kinds.tryAdd(offer.kind, {.firstSeen = knownBefore});
        kinds[offer.kind].members = std::max(kinds[offer.kind].members, ++members[offer.kind]);
    }

    const std::string touched = std::exchange(lastKind, "");
    if (touched.empty() || World::all<CUIWindow>().size() < lastWindowCount) return;
    List<std::string>& revealed = kinds[touched].reveals;
    for (const Offer& offer : offers)
        if (!revealed.contains(offer.kind) && !before.findIf([&](const Offer& old) { return old.kind == offer.kind; }))
            revealed.add(offer.kind);
}

// What has been looked for in vain may never come again.
bool Curiosity::isUntried(const std::string& kind) {
    constexpr int mostSamples = 4, mostPursuits = 8;
    const Kind& known = kinds[kind];
    // What has shown nothing new may have waited for a choice.
    const int samples = std::min(known.members, mostSamples) + known.reveals.empty();
    return known.touches < samples && known.pursuits < known.touches + mostPursuits && !isDull(kind);
}

List<std::string> Curiosity::newestUntried() {
    List<std::string> newest;
    for (const std::string& kind : kinds.keys()) {
        if (!isUntried(kind)) continue;
        if (!newest.empty() && kinds[kind].firstSeen > kinds[newest[0]].firstSeen) newest.clear();
        newest.add(kind);
    }
    return newest;
}

std::string Curiosity::firstStepTo(const List<std::string>& goals, Random& random) {
    // For each kind that has been come upon, the one on offer that leads there; the nearer ones first.
    Dictionary<std::string, std::string> leads;
    for (const Offer& offer : offers) leads[offer.kind] = offer.kind;
    for (List<std::string> level = leads.keys(); !level.empty();) {
        List<std::string> reached, further;
        for (const std::string& kind : level) {
            if (goals.contains(kind)) reached.add(kind);
            if (isDull(kind)) continue;
            for (const std::string& revealed : kinds[kind].reveals)
                if (leads.tryAdd(revealed, std::string(leads[kind]))) further.add(revealed);
        }
        for (const std::string& name : favourites)
            for (const std::string& kind : reached)
                if (fileNameOf(kind).starts_with(name)) return leads[kind];
        if (!reached.empty()) return leads[random.pick(reached)];
        level = further;
    }
    return "";
}

template<class F> const Curiosity::Offer* Curiosity::draw(Random& random, F qualifies) const {
    const Offer* chosen = nullptr;
    float total = 0;
    for (const Offer& offer : offers) {
        if (!qualifies(offer)) continue;
        const float weight = std::pow(1.f + touchesByPath.valueOr(offer.path), -2.f) * (offer.isInReach ? 1 : 0.2f);
        total += weight;
        if (random.fraction() * total <= weight) chosen = &offer;
    }
    return chosen;
}

Ref<TouchArea> Curiosity::take(const Offer* offer) {
    if (offer && offer->isInReach) {
        ++touchesByPath[offer->path];
        ++kinds[lastKind = offer->kind].touches;
        lastWindowCount = World::all<CUIWindow>().size();
    }
    return offer ? offer->area : nullptr;
}

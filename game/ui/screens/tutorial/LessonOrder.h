#pragma once
#include "engine/core/Sorting.h"
#include "game/model/quests/NewGuide.h"

/// Moves the entries that the running lesson points at to the front, in its order, so that it never has to scroll. The
/// others keep theirs. `type` and `param` are those of the list's `NewGuideButton`s, and `id` is their value.
template<class T>
void PutLessonsTargetsFirst(List<Ref<T>>& entries, std::string_view type, std::string_view param, int T::* id) {
    const List<std::string> targets = NewGuide::Instance()->GetTypeTargetValue(type, param);
    const auto placeOf = [&](const Ref<T>& entry) { return std::ranges::find(targets, concat((*entry).*id)); };
    sortStably(entries, [&](const Ref<T>& a, const Ref<T>& b) { return placeOf(a) < placeOf(b); });
}

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Names the leaders of the leaderboards one after another. Its two lines leapfrog: while one scrolls up and out, the
/// other scrolls into its place. Each has a position tween, whose duration and delay the template sets.
class LobbyRankTicker : public Component {
public:
    /// Starts it with the player's `OneRank`, or hides it when that is empty.
    void setRankLabel();

    List<Ref<Label>> Lines;

private:
    static const Type description;

    void ShowNextText(Label& line);
    void Scroll(const Ref<Label>& line, Vec3 from);
    void OnScrolled(const Ref<Label>& line);

    /// The text that was shown last.
    int count = -1;
};

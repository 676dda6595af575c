#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class HeadIcon;
class Item;
class RowPool;

/// A player's row in a contest.
class UIBlock_ActivityRanking : public Component {
public:
    /// The rank 0 is none.
    void Init(int heroID, const std::string& name, const std::string& score, int rank);

    Ref<HeadIcon> headIcon;
    Ref<Label> nameLabel, scoreLabel, rankLabel, noRankLabel;
    List<Ref<SceneObject>> Medals; ///< for the first places

private:
    static const Type description;
};

/// A prize's row in a contest.
class UIBlock_ActivityRanking2 : public Component {
public:
    /// The last prize is for everybody else who has `minimalScore`.
    void Init(List<Ref<Item>> items, int rank, bool isLast, int minimalScore);

    Ref<Label> rankLabel, downLabel;
    Ref<RowPool> grid;

private:
    static const Type description;
};

#pragma once
#include "game/foundation/Engine.h"

class DungeonBuffItemCreater;

/// Shows a buff item at its place, gives it to the first of the party who steps there, and later shows another.
class BuffItemCreater : public Component {
public:
    void Init(const DungeonBuffItemCreater& settings);
    /// Draws one of `buffItemIDs`.
    void CreateBuffItem();

    List<int> buffItemIDs;
    /// The seconds from a pick-up to the next item.
    int waitingTime = 0;

private:
    static const Type description;

    void whenStarted() override { CreateBuffItem(); }
    void update() override;

    Ref<SceneObject> buffItem;
    /// The battle time since the last pick-up.
    float time_ = 0;
};

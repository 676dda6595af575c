#pragma once
#include "engine/widgets/layout/ChildLayout.h"

namespace engine {

/// Places the children's origins at even distances. The block that `pivot` refers to is that of those origins: with
/// the top left one, the first child stands at the grid's own origin.
class GridLayout : public ChildLayout {
public:
    Vec2 cell{100, 100};

protected:
    void place(const List<Ref<SceneObject>>& items) override;

private:
    static const Type description;
};

} // namespace engine

#pragma once
#include "engine/widgets/layout/ChildLayout.h"

namespace engine {

/// Places children of different sizes side by side: a column is as wide as the widgets of its widest child, a row as
/// high as those of its highest.
class TableLayout : public ChildLayout {
public:
    /// Between columns, and between rows.
    Vec2 gap;
    /// Where a child lies in a cell that is larger.
    Pivot cellPivot = Pivot::topLeft;

protected:
    void place(const List<Ref<SceneObject>>& items) override;

private:
    static const Type description;
};

} // namespace engine

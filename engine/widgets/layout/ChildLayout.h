#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/widgets/layout/Pivot.h"

namespace engine {

/// The way in which children follow one another until a line is full.
enum class LayoutFlow { horizontal, vertical };

/// Base of the components that place their object's children. Enabling one has it lay them out late in that frame,
/// after which it disables itself: the children are then free to move until it is enabled again.
class ChildLayout : public Component {
public:
    /// Lays them out now, after the layouts below that are waiting to.
    void arrange();
    /// The children that take a place, in order.
    List<Ref<SceneObject>> items() const;

    LayoutFlow flow = LayoutFlow::horizontal;
    /// How many stand in a row, or in a column when they flow vertically; 0 for all.
    int perLine = 0;
    /// The point of the whole block that lies at the object's origin.
    Pivot pivot = Pivot::topLeft;
    bool skipsInactive = true;
    bool sortsByName = false;
    Event<void()> onArranged;

protected:
    struct Cell {
        int column, row;
    };

    virtual void place(const List<Ref<SceneObject>>& items) = 0;
    Cell cellOf(int index) const;
    /// How many columns and rows that many items fill.
    Cell cellCount(int itemCount) const;

private:
    static const Type description;

    void lateUpdate() override;
};

} // namespace engine

#pragma once
#include "game/foundation/Engine.h"

/// Which point of a grid's first line lies on its origin.
enum class GridDatumPoint { Left, Center, Right };

/// Places its object's children in cells of one size. Unlike a `GridLayout`, it aligns by all children, also those
/// that are switched off, and its lines always run on from the origin.
class UIGridEx : public Component {
public:
    enum class Arrangement { Horizontal, Vertical };

    /// Before its start this is put off until then.
    void Reposition();
    static bool SortByName(const Ref<SceneObject>& a, const Ref<SceneObject>& b);

    Arrangement arrangement = Arrangement::Horizontal;
    int maxPerLine = 0; ///< 0 for one line
    float cellWidth = 200, cellHeight = 200;
    bool repositionNow = false; ///< asks for a layout in the next frame
    bool sorted = false;
    bool hideInactive = true;
    GridDatumPoint gridDatumPoint = GridDatumPoint::Center;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    /// In cells.
    float DatumOffset() const;

    bool mStarted = false;
};

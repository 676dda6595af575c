#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class UIWrapContent;

/// Builds a recycling grid of `Row` by `Column` visible cells on the scroll view of its object.
class ScrollManager : public Component {
public:
    /// Also called for indices at and beyond the count: the caller hides those cells.
    using FillCell = Callback<void(int index, const Ref<SceneObject>& cell)>;

    /// `path` is the template of a cell.
    void Init(std::string path, int count, const FillCell& fill);

    bool Vertical = true;
    int Row = 0, Column = 0;
    int Width = 0, Height = 0; ///< of a cell
    std::string IconPath;

private:
    static const Type description;

    void AddLine(int line, int cellCount);

    Ref<ScrollView> m_Scroll;
    Ref<UIWrapContent> m_Wrap;
};

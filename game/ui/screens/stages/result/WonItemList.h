#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class UIWrapContent;

/// The items that a battle has brought, best first, in rows of eight of which two are seen. They appear one by one,
/// each with the effect of its rank, and the list scrolls along. It only shows: the items are in the bag already.
class WonItemList : public Component {
public:
    static constexpr int column = 8;

    void SetItems(List<Ref<Item>> items);
    /// `onFinished` runs when the last item has appeared, unless `Skip` comes first.
    void Play(const Action& onFinished);
    /// Shows all items at once, and scrolls to the last rows.
    void Skip();

    Ref<ScrollView> m_Scroll;
    Ref<UIWrapContent> m_Wrap;
    /// The effects play here, where the list doesn't clip them.
    Ref<Panel> m_Effects;
    /// Says that nothing was found.
    Ref<SceneObject> m_Empty;

private:
    static const Type description;

    void LayOut();
    int RowCount() const { return (m_ItemList.size() + column - 1) / column; }
    void FillRow(SceneObject& row, int rowIndex);
    Ref<SceneObject> GetItemObject(int index) const;
    /// The row becomes the lower of the two that are seen.
    Ref<SpringMover> ScrollTo(int rowIndex);
    Routine PlayItems(Action onFinished);
    void OnPlayItemFinished();

    List<Ref<Item>> m_ItemList;
    int m_iShown = 0; ///< how many have appeared
    bool m_bLaidOut = false;
    Vec3 m_ScrollPos; ///< of the view at the list's start
    Ref<SceneObject> m_goPlayingItemObj;
};

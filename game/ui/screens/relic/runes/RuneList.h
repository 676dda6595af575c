#pragma once
#include "game/foundation/Engine.h"

class Item;
class ItemSlot;
class UIInfiniteScrollBar;
class UIWrapContent;

/// A grid of the runes in the bag. Its last cell is a plus sign, which tells where to find more.
class RuneList : public Component {
public:
    /// Those of one kind, or for 0 of all.
    void Show(int kind, const Callback<void(const Ref<Item>&)>& onTapped);
    /// Frames that rune's cell.
    void Mark(const Ref<Item>& rune);

    Ref<UIWrapContent> WrapContent;
    Ref<UIInfiniteScrollBar> scrollBar;

private:
    static const Type description;

    void Fill();
    void MakeRightButton(ItemSlot& cell, const Ref<Item>& rune);
    void OpenFinder();

    int shownKind = 0;
    /// Ends with nothing, for the plus sign.
    List<Ref<Item>> _tempRune;
    Ref<Item> marked;
    Callback<void(const Ref<Item>&)> onTapped;
};

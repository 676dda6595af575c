#include "game/ui/screens/relic/runes/RuneList.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/relic/runes/RunePopUp.h"
#include "game/ui/screens/relic/runes/UIRuneOnSerch.h"

DESCRIBE(RuneList, WrapContent, scrollBar, ("private"), _tempRune, marked, onTapped)

void RuneList::Show(const List<Ref<Item>>& runes, const Callback<void(const Ref<Item>&)>& tapped) {
    _tempRune = runes;
    _tempRune.add(nullptr);
    onTapped = tapped;
    ShowGrid(*WrapContent, _tempRune.size(), {this, [this](SceneObject& cell, int index) {
                                                  MakeRightButton(*cell.get<ItemSlot>(), _tempRune[index]);
                                              }});
    scrollBar->Reposition();
}

void RuneList::Mark(const Ref<Item>& rune) {
    marked = rune;
    WrapContent->ResetAll();
}

void RuneList::MakeRightButton(ItemSlot& cell, const Ref<Item>& rune) {
    cell.SetItem(rune, false, rune ? ItemSlotType::None : ItemSlotType::Add);
    cell.chooseSprite->setActive(rune && rune == marked);
    const auto tap = [this, rune] {
        if (rune) onTapped(rune);
        else TheWindows().ShowWindow<UIRuneOnSerch>(RunePopUp::Flags);
    };
    cell.object().get<Button>()->onClick.set({this, tap});
}

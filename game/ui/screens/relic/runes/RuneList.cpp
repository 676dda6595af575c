#include "game/ui/screens/relic/runes/RuneList.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/relics/Runes.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/relic/runes/RunePopUp.h"
#include "game/ui/screens/relic/runes/UIRuneOnSerch.h"

DESCRIBE(RuneList, WrapContent, scrollBar, ("private"), shownKind, _tempRune, marked, onTapped)

void RuneList::Show(int kind, const Callback<void(const Ref<Item>&)>& tapped) {
    shownKind = kind;
    onTapped = tapped;
    Fill();
}

void RuneList::Fill() {
    _tempRune = Runes::InBag(shownKind);
    _tempRune.add(nullptr);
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
        else OpenFinder();
    };
    cell.object().get<Button>()->onClick.set({this, tap});
}

void RuneList::OpenFinder() {
    // It stays open below the shop, so the player may come back with new runes.
    if (const auto finder = TheWindows().ShowWindow<UIRuneOnSerch>(RunePopUp::Flags))
        finder->onClose += {this, &RuneList::Fill};
}

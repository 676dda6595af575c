#include "game/ui/screens/inventory/popups/ItemChooseDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/popups/ItemChooseConfirm.h"

DESCRIBE(ItemChooseDialog, sv, grid, Ok_Btn, Cn_Btn, Tite_text, Ok_text, Cn_text, lb_Tip, ChosenName, ("private"),
         callback, treasure, itemSlotList, chooseItem, m_bCanChoose)

namespace {

constexpr Vec3 defOK{107, -186, 0}, defCancel{-126, -186, 0}, defCentral{-10, -186, 0};

void showBoxContents(SceneObject& window, const Ref<Item>& box, const List<Ref<Item>>& contents) {
    ItemChooseDialog& dialog = *window.get<ItemChooseDialog>();
    dialog.Init(contents, box, false, false);
    dialog.Tite_text->setKey("UI420004");
    dialog.setButton("", "UI262049");
    dialog.lb_Tip->setText(box->EffectInfo);
}

const ScreenPlug boxContentsPlug(ScreenLinks::BoxContents, showBoxContents);

} // namespace

void ItemChooseDialog::Init(const List<Ref<Item>>& itemList, const Ref<Item>& _treasure, bool canChoose,
                            bool showAmount) {
    treasure = _treasure;
    Init(itemList, canChoose, showAmount);
}

void ItemChooseDialog::Init(const List<Ref<Item>>& itemList, bool canChoose, bool showAmount) {
    m_bCanChoose = canChoose;
    Cn_Btn->onClick.set({this, &CUIWindow::OnClose});
    Ok_Btn->onClick.set({this, &ItemChooseDialog::OnOKBtn});
    if (!canChoose) lb_Tip->setText("");

    grid->destroyChildren();
    itemSlotList.clear();
    for (const Ref<Item>& item : itemList) {
        const int index = itemSlotList.size();
        const Ref<ItemSlot> cell = itemSlotList.add(ItemSlot::Create(grid));
        cell->object().name = concat("Choice", index);
        cell->SetItem(item, true, showAmount ? ItemSlotType::None : ItemSlotType::Info, true);
        if (canChoose) cell->object().get<Button>()->onClick.set({this, [this, index] { ChooseItem(index); }});
    }
    grid->get<GridLayout>()->arrange();
    sv->scrollToStart();
}

void ItemChooseDialog::setButton(const std::string& strOK, const std::string& strCancel) {
    const bool isOneAlone = strOK.empty() != strCancel.empty();
    const auto setUp = [isOneAlone](Button& button, Label& caption, const std::string& key, Vec3 place) {
        button.object().setActive(!key.empty());
        if (key.empty()) return;
        caption.setKey(key);
        button.object().setLocalPosition(isOneAlone ? defCentral : place);
    };
    setUp(*Ok_Btn, *Ok_text, strOK, defOK);
    setUp(*Cn_Btn, *Cn_text, strCancel, defCancel);
}

void ItemChooseDialog::ChooseItem(int tempNum) {
    for (int i = 0; i < itemSlotList.size(); ++i) SetShown(itemSlotList[i]->chooseSprite, i == tempNum);
    chooseItem = itemSlotList[tempNum]->m_item;
    ChosenName->setText(chooseItem->ColorName());
}

void ItemChooseDialog::OnOKBtn() {
    if (!m_bCanChoose) return Close();
    if (!chooseItem) return;
    if (const auto question = TheWindows().ShowWindow<ItemChooseConfirm>(ShowWindowParam::eNone))
        question->Init(chooseItem, {this, &ItemChooseDialog::Close}, treasure);
}

void ItemChooseDialog::Close() {
    OnClose();
    callback.callIfSet();
}

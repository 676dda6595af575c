#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;

/// A grid of items: to pick one from a box, or only to look at what a box or a reward holds.
///
///     dialog->Init(rewards, false, true);
///     dialog->Tite_text->setKey("UI100009");
///     dialog->setButton("UI100010", "UI262049");
///     dialog->callback = {this, [this] { ClaimChoice(); }};
class ItemChooseDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ItemChooseDialog";

    void Init(const List<Ref<Item>>& itemList, bool canChoose, bool showAmount);
    void Init(const List<Ref<Item>>& itemList, const Ref<Item>& _treasure, bool canChoose, bool showAmount);
    /// The keys of the captions. An empty one hides its button, and the other moves to the middle.
    void setButton(const std::string& strOK, const std::string& strCancel);

    void ChooseItem(int tempNum);
    void OnOKBtn();
    /// Unlike cancelling, this runs `callback`.
    void Close();

    /// Runs after OK; when there was a choice, after the item has been received.
    Action callback;
    /// The box that is being opened.
    Ref<Item> treasure;

    Ref<ScrollView> sv;
    Ref<SceneObject> grid;
    Ref<Button> Ok_Btn, Cn_Btn;
    Ref<Label> Tite_text, Ok_text, Cn_text, lb_Tip, ChosenName;

private:
    static const Type description;

    List<Ref<ItemSlot>> itemSlotList;
    Ref<Item> chooseItem;
    bool m_bCanChoose = true;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class ItemSlot;

/// A soul that the player may ask for.
class UIGuildChipSlot : public Component {
public:
    void SettingUI(int itemID, const Action& onChosen);

    Ref<Button> _main_Btn;
    Ref<ItemSlot> _main_Item;
    Ref<Label> _item_Text, _amount_Text;

private:
    static const Type description;
};

/// The choice of a soul to ask the guild for.
class UIGuildBegging : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildBegging";

    void Initialize() override;
    /// `setChip` gets the guild's open requests once the player has asked. With `beggingcost` the price is fetched.
    void SettingUI(const Callback<void(const ValueList& requests)>& setChip, bool beggingcost);
    bool OnUndo() override;

    Ref<EntryList> _wrapcontent;
    Ref<Button> _rule_Btn, _close_Btn;
    Ref<SceneObject> _rule_UI;

private:
    static const Type description;

    void Choose(int itemID);
    void Confirm(int itemID, int price);

    Callback<void(const ValueList&)> m_onAsked;
    bool _beggingcost = false;
};

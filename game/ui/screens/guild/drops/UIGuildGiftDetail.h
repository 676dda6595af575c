#pragma once
#include "game/ui/screens/guild/drops/DropQueueWindow.h"

class EntryList;
class ItemSlot;

/// The queue for one drop, in which the player can buy the first place.
class UIGuildGiftDetail : public DropQueueWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildGiftDetail";

    void SettingUI(const GuildDrop& drop);
    void OnDropChanged(const GuildDrop& drop) override;
    void OnOutdated() override;

    /// The list that has opened it hears of every change, and closes with it when both are out of date.
    Ref<DropQueueWindow> opener;

    Ref<ItemSlot> Cell;
    Ref<Label> _item_Name, _count, _rank;
    Ref<EntryList> _wrapcontent;
    Ref<Button> _cutline_Btn, _haveRequest_Btn, _notRequest_Btn;

private:
    static const Type description;

    void OnLeft() override { OnClose(); }
    void CutLine(const std::string& itemID, int place);
};

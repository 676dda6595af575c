#pragma once
#include "game/ui/screens/guild/drops/DropQueueWindow.h"

class EntryList;
class ItemSlot;

/// One drop, with the player's place in its queue or the queue's length.
class UIGuildGiftRequestChip : public Component {
public:
    void SettingUI(const GuildDrop& drop, int levelID);

    Ref<ItemSlot> _myitem;
    Ref<Label> _item_Name, _item_Count, _myrank;
    Ref<Button> _detail_Btn, _haveRequest_Btn, _notRequest_Btn;
    Ref<SceneObject> _cuihint;

private:
    static const Type description;
};

/// All that an instance can drop for the guild, to queue up for.
class UIGuildGiftRequest : public DropQueueWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildGiftRequest";

    /// `records` are the server's; a drop that it doesn't list has no stock and no queue.
    void SettingUI(const ValueList& records, int levelID);
    /// Marks the level's drops as seen.
    bool OnUndo() override;
    void OnDropChanged(const GuildDrop& drop) override;

    Ref<EntryList> _wrapcontent;

private:
    static const Type description;

    void FillRow(SceneObject& place, int index);
    void OpenDetail(const GuildDrop& drop);

    List<GuildDrop> _datalist;
    int _levelID = 0;
};

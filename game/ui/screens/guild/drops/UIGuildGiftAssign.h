#pragma once
#include "game/model/guild/GuildDrops.h"
#include "game/ui/screens/guild/GuildWidgets.h"

class EntryList;
class ItemSlot;

/// A drop that waits to be handed out.
class UIGuildGiftAssignItemChip : public Component {
public:
    void SettingUI(const GuildDrop& drop, const Action& onChosen);

    Ref<ItemSlot> _item_Clone;
    Ref<Label> _item_Name, _assign_Count;
    Ref<Button> _assign_Btn;

private:
    static const Type description;
};

/// The guild's waiting drops, of which a manager may hand out one a day.
class UIGuildGiftAssign : public GuildOfficeWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildGiftAssign";

    /// The two lists of "guild/getdropitemlist": the drops, and the members' points by level.
    void SetData(const ValueList& drops, const ValueList& records);

    Ref<EntryList> _grid;

private:
    static const Type description;

    void ChooseMember(const GuildDrop& drop, const ValueList& records);
    void OnAssigned();
};

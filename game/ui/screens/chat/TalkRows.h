#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ItemSlot;
class PlayerPlate;
class TalkData;

/// One layout of a row of the chat. A template has the widgets of its own layout only.
class UIGuildTalkSlot : public Component {
public:
    /// A speech bubble beside the sender's head. `onGive` is for the button of a request that can be served.
    void SettingUI(const TalkData& entry, const Action& onGive);
    /// A single text.
    void SettingUISimple(const TalkData& entry, const Action& onGive);
    /// An announcement's title and text.
    void SettingPostUI(const TalkData& entry);

    Ref<Label> _text, _time, _name_Text;
    Ref<Button> _beg_Btn; ///< gives a soul
    // The sender
    Ref<PlayerPlate> Plate;
    Ref<SceneObject> _rank1, _rank2, _wingObject, _vip_Go;
    Ref<Sprite> _vip_left, _vip_right;
    // A request
    Ref<SceneObject> _chip_UI, _request_UI, _tip_UI;
    Ref<ItemSlot> _main_Item;
    Ref<Label> _chipname, _amount_Text, _givechip_Name, _chip_Count;
    Ref<Button> _tip_Btn, _tipclose_Btn;

private:
    static const Type description;

    void ShowVip(int level);
    void ShowRequest(const TalkData& entry);
    void OfferGiving(const TalkData& entry, const Action& onGive);
};

/// A row of the chat's list, which shows the layout that fits its entry.
class TalkPrefab : public Component {
public:
    void SettingUI(const TalkData& entry, const Action& onGive);

    /// The newer window's rows have only this one.
    Ref<UIGuildTalkSlot> TextSlot;
    /// The older window's: for the others, for the player, and for announcements.
    Ref<UIGuildTalkSlot> LeftSlot, RightSlot, PostSlot;

private:
    static const Type description;
};

/// The lobby's strip with the newest lines of the chat.
class UITalkLobby : public Component {
public:
    void setAllInfo();

    List<Ref<Label>> lsLable;

private:
    static const Type description;
};

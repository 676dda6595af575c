#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/rules/GachaRules.h"

class ItemSlot;

/// The painted face of one of the three gachas.
class GachaPicture : public Component {
public:
    void Show(GachaType type);

    Ref<Picture> TextureL, TextureR; ///< the frame, and its mirror image
    Ref<Picture> TextureS;           ///< the emblem in it

private:
    static const Type description;
};

/// The panel that a gacha's card opens: a button for each way to draw from it, with its price or its tickets.
class GachaDrawPanel : public Component {
public:
    void Open(GachaType type, const std::string& vipDescription);
    void Close() { object().setActive(false); }
    bool IsOpen() const { return object().isSwitchedOn(); }
    /// Shows the prices, the free draw and the tickets as they are now.
    void RefreshTimer();

    Callback<void(const GachaKind&)> onDraw;

    Ref<GachaPicture> Face;
    List<Ref<SceneObject>> Effects; ///< by `GachaType`
    Ref<Label> Title;

    // The coin and the gem gacha
    Ref<SceneObject> new_NormalGemUI;
    Ref<Button> _newone_Btn, _newten_Btn;
    Ref<Sprite> _new_oneSp, _new_manySp;
    Ref<Label> _new_onecost, _new_manycost, _new_oneInformation, _new_tenInformation, _new_time;
    Ref<SceneObject> new_Hint;

    // The VIP gacha
    Ref<SceneObject> new_Vip_UI;
    Ref<Button> _newvipone_Btn;
    Ref<Label> _newvip_cost, _newvip_tip;

    // The ticket of the gem or the VIP gacha
    Ref<SceneObject> new_ThreeUI;
    Ref<Button> _new_Ticket_Btn;
    Ref<ItemSlot> Ticket;
    Ref<Label> new_Item_Amount;
    Ref<SceneObject> new_Item_Red;

private:
    static const Type description;

    void Bind(Button& button, const GachaKind& kind);
    void ShowOneAndTen();
    const GachaKind& OneKind() const;
    const GachaKind& TicketKind() const;

    GachaType _newUI_Type = GachaType::Coin;
};

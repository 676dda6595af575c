#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class LevelGift;
class OfferPicture;
class RowPool;

/// A pack's card in `UILimitGift`. It keeps its own countdown.
class UIBlock_Gift : public Component {
public:
    /// `waitsItsTurn` is for a pack of a series whose earlier ones aren't all bought.
    void Show(const Ref<LevelGift>& pack, bool waitsItsTurn);
    /// The key of the alert that answers a tap; empty when the pack can be bought.
    std::string_view Hindrance() const;

    Ref<Label> m_Lb_Name, m_Lb_Price, m_Label_Time, m_Label_Days;
    Ref<OfferPicture> m_Texture;
    Ref<Button> m_Button;
    Ref<RowPool> m_itemlist;
    Ref<Sprite> Offer; ///< the price's button, which is grey while the pack can't be bought

private:
    static const Type description;

    void update() override;

    void ShowState();
    std::string PriceText() const;
    std::string TimeText() const;

    Ref<LevelGift> m_pack;
    bool m_waitsItsTurn = false;
    double m_nextRefresh = 0;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class Gift;
class NewGuideButton;
class OfferPicture;
class RowPool;

/// Sells the server's timed packs from a list. During its lesson the newcomer's pack heads that.
class VIPGift : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIGift";

    /// Closes with an alert when nothing is on sale.
    void Initialize() override;

    Ref<RowPool> Packs, Items;
    Ref<OfferPicture> m_Texture;
    Ref<Label> Price, AmountLabel, TimeLabel;
    Ref<Button> btn_Buy;

private:
    static const Type description;

    void update() override;

    void ClickGift(int position);
    void updatetimer();
    void OnBought();
    /// A pack that is bought up leaves the list, and the last one takes the window with it.
    void BuyOK();

    List<Ref<Gift>> m_packs;
    Ref<Gift> gift;
    Ref<NewGuideButton> BuyButton; ///< only during the lesson
    double m_nextRefresh = 0;
};

#pragma once
#include "game/ui/screens/store/StorePage.h"

class Gift;
class NewGuideButton;
class OfferPicture;
class RowPool;

/// Sells the server's timed packs, one to a page. The newcomer's pack comes first until it has been bought, and stands
/// alone during its lesson.
class UIGifts : public StorePage {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIGifts";

    /// Closes when nothing is on sale.
    void Initialize() override;
    /// A new day may have brought other packs.
    void RefreshUI() override;
    /// Closes when the newcomer's pack has been bought.
    void Show() override;

    Ref<OfferPicture> m_Texture;
    Ref<RowPool> Items, Points;
    Ref<Button> Btn, lBtn, rBtn;
    Ref<Label> Name, Price, BtnLabel, Times;

private:
    static const Type description;

    void update() override;

    void ListPacks();
    void Turn(int pages);
    void updatetimer();
    std::string TimesText() const;
    void OnBought();

    List<Ref<Gift>> giftList;
    Ref<Gift> newcomerPack;
    bool m_isLesson = false;
    int giftindex = 0;
    Ref<Gift> gift;
    Ref<NewGuideButton> newGuideBuyButton;
    double m_nextRefresh = 0;
};

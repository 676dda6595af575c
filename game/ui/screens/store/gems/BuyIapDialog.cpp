#include "game/ui/screens/store/gems/BuyIapDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/store/Store.h"
#include "game/ui/screens/store/OfferPicture.h"

DESCRIBE(BuyIapDialog, Lb_Detail)

void BuyIapDialog::SetItem(const Store& product, Action buy) {
    callback = std::move(buy);
    m_Texture->Show(product.m_littleIcon);
    Lb_Title->setText(FillText(product.m_stitle, {{"%name", product.Name}}));
    Lb_Content->setText(FillText(product.m_scontent, {{"%amount", product.Amount + product.Bonus()}}));
    Lb_Detail->setText(FillText(product.m_sDetail, {{"%amount", product.Amount},
                                                    {"%bonus", product.Bonus()},
                                                    {"%daily", product.DailyGiftsText()},
                                                    {"%fund", product.FundGems()}}));
}

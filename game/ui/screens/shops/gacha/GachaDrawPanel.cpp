#include "game/ui/screens/shops/gacha/GachaDrawPanel.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/shops/GachaDraw.h"
#include "game/ui/framework/items/CurrencySprite.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/shops/gacha/GachaTexts.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(GachaPicture, TextureL, TextureR, TextureS)
DESCRIBE(GachaDrawPanel, Face, Effects, Title, new_NormalGemUI, _newone_Btn, _newten_Btn, _new_oneSp, _new_manySp,
         _new_onecost, _new_manycost, _new_oneInformation, _new_tenInformation, _new_time, new_Hint, new_Vip_UI,
         _newvipone_Btn, _newvip_cost, _newvip_tip, new_ThreeUI, _new_Ticket_Btn, Ticket, new_Item_Amount, new_Item_Red,
         ("private"), onDraw, _newUI_Type)

namespace {

struct GachaLook {
    std::string_view picture, nameKey, priceColor;
};

const GachaLook& LookOf(GachaType type) {
    static constexpr GachaLook looks[] = {{"UILocal/Texture/ID_UI_t9", "GachaCoinName", "gold"},
                                          {"UILocal/Texture/ID_UI_t10", "GachaGemName", "blue"},
                                          {"UILocal/Texture/ID_UI_t11", "GachaVipName", "blue"}};
    return looks[static_cast<int>(type)];
}

std::string ColoredPrice(const GachaKind& kind) {
    return CommonData::GetColorString(LookOf(kind.type).priceColor) + GachaTexts::Price(kind);
}

} // namespace

void GachaPicture::Show(GachaType type) {
    TextureL->setTexture(ReadAssetFile::Load<Texture>(LookOf(type).picture));
    TextureR->setTexture(TextureL->texture());
    TextureS->setTexture(ReadAssetFile::Load<Texture>(concat(LookOf(type).picture, "_2")));
}

void GachaDrawPanel::Open(GachaType type, const std::string& vipDescription) {
    _newUI_Type = type;
    object().setActive(true);
    Face->Show(type);
    Title->setKey(std::string(LookOf(type).nameKey));
    for (int i = 0; i < Effects.size(); ++i) Effects[i]->setActive(i == static_cast<int>(type));

    new_NormalGemUI->setActive(type != GachaType::Vip);
    if (type != GachaType::Vip) ShowOneAndTen();
    new_Vip_UI->setActive(type == GachaType::Vip);
    _newvip_tip->setText(vipDescription);
    _newvip_cost->setText(ColoredPrice(GachaKinds::vipSix));
    Bind(*_newvipone_Btn, GachaKinds::vipSix);

    new_ThreeUI->setActive(type != GachaType::Coin);
    Ticket->SetItem(make<Item>(GachaDraw::TicketOf(TicketKind()), 1), true, ItemSlotType::Info);
    Bind(*_new_Ticket_Btn, TicketKind());
    RefreshTimer();
}

void GachaDrawPanel::ShowOneAndTen() {
    constexpr float roomForTicket = 120;
    const bool isCoin = _newUI_Type == GachaType::Coin;
    const GachaKind& ten = isCoin ? GachaKinds::coinTen : GachaKinds::gemTen;
    new_NormalGemUI->setLocalPosition({isCoin ? 0 : -roomForTicket, 0, 0});
    for (const Ref<Sprite>& icon : {_new_oneSp, _new_manySp}) icon->setSprite(CurrencySprite(ten.Currency()));
    _new_manycost->setText(ColoredPrice(ten));
    _new_tenInformation->setKey(isCoin ? "GachaCoinTenHint" : "UI90024");
    Bind(*_newone_Btn, OneKind());
    Bind(*_newten_Btn, ten);
    NewGuideButton::AddNewGuideButton(_newone_Btn->object(), "Button", "UIGacha", isCoin ? "CoinOne" : "GemOne");
    NewGuideButton::AddNewGuideButton(_newten_Btn->object(), "Button", "UIGacha", isCoin ? "CoinTen" : "GemTen");
}

void GachaDrawPanel::RefreshTimer() {
    if (!IsOpen()) return;
    const int tickets = ThePlayer().GetItemAmountByID(GachaDraw::TicketOf(TicketKind()));
    new_Item_Amount->setText(concat(tickets));
    new_Item_Red->setActive(tickets > 0);
    if (_newUI_Type == GachaType::Vip) return;
    _new_time->setText(GachaTexts::FreeDrawTimer(_newUI_Type, "UI90037"));
    _new_onecost->setText(ColoredPrice(OneKind()));
    _new_oneInformation->setText(_newUI_Type == GachaType::Gem ? GachaTexts::Guarantee()
                                                               : Translations::text("GachaCoinOneHint"));
    new_Hint->setActive(GachaDraw::IsFree(OneKind()));
}

void GachaDrawPanel::Bind(Button& button, const GachaKind& kind) {
    button.onClick.set({this, [this, kind] { onDraw(kind); }});
}

const GachaKind& GachaDrawPanel::OneKind() const {
    return _newUI_Type == GachaType::Coin ? GachaKinds::coinOne : GachaKinds::gemOne;
}

const GachaKind& GachaDrawPanel::TicketKind() const {
    return _newUI_Type == GachaType::Vip ? GachaKinds::vipTicket : GachaKinds::gemTicket;
}

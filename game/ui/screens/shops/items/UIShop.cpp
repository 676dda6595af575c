#include "game/ui/screens/shops/items/UIShop.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/shops/Shop.h"
#include "game/model/shops/ShopTrade.h"
#include "game/net/CJsonValue.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/controls/UIButtonSoundPlayer.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/shops/ShopPrompts.h"
#include "game/ui/screens/shops/items/UIBlock_Shop.h"
#include "game/ui/screens/shops/items/UIShopOnBuyItem.h"
#include "game/ui/screens/shops/items/UIShopOnSell.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(ShopTab, shopID, Notify)
DESCRIBE(UIShop, Tabs, Lb_ShopName, Lb_ShopTalk, Lb_NextRefreshTime, ShopHead, Sp_ShopTalk, SpecialMoney, coinItemSlot,
         Lb_SpecialMoney, Btn_BuyMoney, Btn_Refrash, WrapContent, scrollview, EmptyNote, MakeTalk, RefreshHints,
         ("private"), MainShop, purse, discount, hasGoods, inLesson, FirstOpen, nextFetchTime)

namespace {

constexpr int rowsInView = 6;
constexpr const char* freeKey = "UI90011";
/// A fetch that fails or brings nothing newer is repeated after this pause.
constexpr float fetchPauseSeconds = 5;
/// The other shops have hours of their own for new goods.
constexpr float hintPauseSeconds = 30;

const ScreenPlug shopPlug(ScreenLinks::Shop, [](SceneObject& window, int id) { window.get<UIShop>()->Init(id); });

/// What the lesson leads to, and the only row that it gives away.
bool IsLessonsGift(const ShopBlock& row) { return row.m_iShopItemID == shopLessonRows[0].sortID; }

/// The lesson goes on for a while after it has given its gift.
bool IsGiftWaiting() {
    const NewGuide& tutorial = *NewGuide::Instance();
    return tutorial.IsCurNewGuideType(NewGuide::Shop) && !tutorial.IsInFinishList(NewGuide::Shop);
}

float PresentDiscount(const Shop& shop) { return Main::Instance()->ActivityManager->GetShopDiscount(shop.ShopID); }

} // namespace

void UIShop::Initialize() {
    using enum ShowWindowParam;
    The<PlayerShops>().firsttimeshop = false;
    ShowTopFrame = true;
    ShowMenu = false;
    TheWindows().ShowTopFrame(true, Depth);
    TheWindows().ShowMenu(false, Depth);

    for (const Ref<ShopTab>& tab : Tabs)
        tab->object().get<Button>()->onClick += {this, [this, id = tab->shopID] { switchMenu(id); }};
    Btn_Refrash->onClick += {this, &UIShop::PayToRefresh};
    Btn_BuyMoney->onClick += {this, &UIShop::OnBuyMoney};
    ThePlayer().fnUpdateUI += {this, &UIShop::ChangeMoney};
    RefreshHints();
    callRepeatedly("RefreshHints", hintPauseSeconds, hintPauseSeconds);
    if (!ShopTrade::ItemsForSale().empty()) TheWindows().ShowWindow<UIShopOnSell>(eFramedPage);
}

void UIShop::Init(int shopID) {
    MainShop = make<Shop>(shopID);
    discount = PresentDiscount(*MainShop);
    inLesson = shopID == ShopIds::general && IsGiftWaiting();
    FillShelf();

    makeMenu();
    Lb_ShopName->setText(MainShop->ShopName);
    ShopHead->setSprite(MainShop->ShopHead);
    PlayUISound(MainShop->ShopSound, MainShop->ShopBackgroundSound, MainShop->ShopOpenSound, MainShop->ShopBGM,
                FirstOpen);
    // The general shop's own money stands in the top bar, and its rarest goods cost the night market's.
    purse = shopID > ShopIds::lottery ? MainShop->CoinType : CurrencyType::BlackCoin;
    SpecialMoney->setActive(shopID > ShopIds::lottery || The<PlayerWallet>().BlackCoin() > 0);
    coinItemSlot->SetItem(make<Item>(static_cast<int>(purse), 0), true);
    Btn_BuyMoney->object().setActive(purse == MainShop->CoinType && ShopPrompts::CanEverBuy(purse));
    MakeBroad();
}

void UIShop::switchMenu(int shopID) {
    if (!TheTables().IsShopOpen(shopID)) return TheWindows().ShowSystemLock(FeatureOfShop(shopID));
    ShopItemToData();
    FirstOpen = false;
    Init(shopID);
}

bool UIShop::OnUndo() {
    ShopItemToData();
    MarkHintSeen(HintType::eAllShop, "eAllShop");
    OnClose();
    return true;
}

void UIShop::OnSubWindowDestroy() {
    ChangeMoney();
    CUIWindow::OnSubWindowDestroy();
}

void UIShop::makeMenu() {
    for (const Ref<ShopTab>& tab : Tabs) {
        const std::string_view unchosen = TheTables().IsShopOpen(tab->shopID) ? "ID_button_p07a" : "ID_UI_p234_b";
        tab->object().get<Button>()->setNormalSprite(tab->shopID == MainShop->ShopID ? "ID_button_p07a_1" : unchosen);
    }
}

void UIShop::RefreshHints() {
    for (const Ref<ShopTab>& tab : Tabs) tab->Notify->SetActiveType(The<PlayerShops>().IsShopRed(tab->shopID));
    TheWindows().UpdateHintUI(HintType::eAllShop);
}

// The goods

void UIShop::FillShelf() {
    MainShop->shopitemlist.clear();
    hasGoods = false;
    nextFetchTime = 0;
    if (inLesson) FillForLesson();
    else if (ReadGoods()) MainShop->RefreshTimes = std::max(MainShop->RefreshTimes, 1);
}

void UIShop::FillForLesson() {
    MainShop->RefreshTimes = 1;
    MainShop->m_LastUpdateTime = static_cast<std::int64_t>(Clocks::server());
    for (const ShopLessonRow& row : shopLessonRows)
        MainShop->AddShopItem(row.sortID, std::string(row.itemID), row.amount);
}

bool UIShop::ReadGoods() {
    const std::string* content = The<PlayerShops>().Shopcontent.find(MainShop->ShopID);
    if (!content) return false;
    MainShop->ReadContent(CJsonValue(*content));
    hasGoods = true;
    return true;
}

void UIShop::ShopItemToData() {
    if (inLesson) The<PlayerShops>().GetShop(MainShop->ShopID, {});
}

void UIShop::update() {
    if (!MainShop || inLesson || Closing()) return;
    FollowDiscount();
    if (!Clocks::unscaled.hasReached(nextFetchTime) || (hasGoods && !MainShop->IsDue())) return;
    nextFetchTime = Clocks::unscaled.now() + fetchPauseSeconds;
    The<PlayerShops>().GetShop(MainShop->ShopID, {this, &UIShop::GetShopBack});
}

// The server asks for the price of the moment, so none may be agreed to that has passed.
void UIShop::FollowDiscount() {
    const float before = std::exchange(discount, PresentDiscount(*MainShop));
    if (discount == before) return;
    if (const auto offer = TheWindows().GetWindow<UIShopOnBuyItem>()) offer->OnClose();
    WrapContent->ResetAll();
}

void UIShop::WithdrawLostOffer() {
    const auto offer = TheWindows().GetWindow<UIShopOnBuyItem>();
    const auto isOffered = [&](const Ref<ShopBlock>& row) {
        return row->MainItem && row->MainItem->ID == offer->MainItem->ItemID;
    };
    if (offer && !MainShop->shopitemlist.findIf(isOffered)) offer->OnClose();
}

// The answer may be for a tab that has been left since, or bring nothing newer: the shelf then stays where it is.
void UIShop::GetShopBack() {
    if (isDestroyed() || inLesson) return;
    const std::int64_t timeBefore = MainShop->m_LastUpdateTime;
    if (ReadGoods() && MainShop->m_LastUpdateTime != timeBefore) {
        WithdrawLostOffer();
        MakeBroad();
    } else {
        WrapContent->ResetAll();
    }
    RefreshHints();
}

// The shelf

void UIShop::MakeBroad() {
    const std::optional<DateTime> next = MainShop->NextRefresh();
    Lb_NextRefreshTime->setText(
        next ? FillText("UI60032", {{"%time", ServerClock::ToDeviceTime(*next).format("HH:mm")}}) : "");
    Btn_Refrash->setUsable(hasGoods);

    const int rows = MainShop->shopitemlist.size();
    EmptyNote->setActive(rows == 0);
    scrollview->setEnabled(rows > rowsInView);
    WrapContent->ShowEntries((rows + 1) / 2, {this, &UIShop::FillColumn});
    ChangeMoney();
}

void UIShop::FillColumn(SceneObject& column, int index) {
    const Ref<ShopGridCtrl> cells = column.get<ShopGridCtrl>();
    MakeButton(*cells->Item0(), 2 * index);
    MakeButton(*cells->Item1(), 2 * index + 1);
}

void UIShop::MakeButton(UIBlock_Shop& cell, int rowIndex) {
    const Ref<ShopBlock> row = MainShop->shopitemlist.valueOr(rowIndex);
    cell.object().setActive(row && row->MainItem);
    if (!row || !row->MainItem) return;
    row->ApplyDiscount(discount);
    cell.SetItem(*row);
    if (inLesson && IsLessonsGift(*row)) cell.Lb_Price->setKey(freeKey);
    cell.RedPoint(false);

    for (const auto& [target, kind] :
         {std::pair(&cell.object(), "Block"), std::pair(&cell.MainItem->object(), "Item")}) {
        target->get<Button>()->onClick.set({this, [this, row] { BuyItem(*row); }});
        target->get<UIButtonSoundPlayer>()->clipName = row->IsSoldOut() ? "" : "UI_ShopitemGet";
        NewGuideButton::AddNewGuideButton(*target, kind, "UIShop", row->m_iItemid, m_Panel);
    }
}

void UIShop::ChangeMoney() {
    if (!MainShop) return;
    Lb_SpecialMoney->setText(concat(ThePlayer().GetItemAmountByID(static_cast<int>(purse))));
    WrapContent->ResetAll();
}

void UIShop::MakeTalk() {
    Lb_ShopTalk->setText(MainShop->RandomTalk());
    Sp_ShopTalk->object().get<Tween>()->restart();
}

// Buying

void UIShop::BuyItem(const ShopBlock& row) {
    // Whatever is bought in the lesson, the server hands out the gift.
    if (row.IsSoldOut() || (inLesson && !IsLessonsGift(row))) return;
    const Ref<UIShopOnBuyItem> dialog = TheWindows().ShowWindow<UIShopOnBuyItem>(ShowWindowParam::eMask);
    if (!dialog) return;
    dialog->Init(false);
    dialog->SetItem(row, MainShop->ShopID);
    dialog->callback = {this, [this](bool) { OnBought(); }};
    if (inLesson) OfferAsGift(*dialog);
}

// The finger belongs to the gift alone, and leads on once that has been handed out.
void UIShop::OfferAsGift(UIShopOnBuyItem& dialog) {
    dialog.isGift = true;
    dialog.Lb_BuyPrice->setKey(freeKey);
    const Ref<NewGuideButton> mark = NewGuideButton::AddNewGuideButton(dialog.Btn_Buy->object(), "Button",
                                                                       "UIShopOnBuyItem", "Btn_Buy", nullptr, false);
    dialog.callback = {this, [this, mark](bool) {
                           // Whoever came by the Market's door may be steps behind.
                           NewGuide::Instance()->SetNewGuidePoint(NewGuide::Shop);
                           OnBought();
                           mark->Skip();
                       }};
}

void UIShop::OnBought() {
    if (std::exchange(inLesson, false)) {
        FillShelf();
        MakeBroad();
    } else {
        // Only new goods change the counter.
        const int counter = MainShop->RefreshTimes;
        ReadGoods();
        MainShop->RefreshTimes = counter;
    }
    ChangeMoney();
    GameSoundManager::Instance()->PlaySoundUI("UI_Shopbuy");
    RefreshHints();
}

void UIShop::PayToRefresh() {
    const auto send = [this, shopID = MainShop->ShopID, goodsTime = MainShop->m_LastUpdateTime,
                       price = MainShop->NextRefreshPrice()] {
        ShopTrade::Refresh(shopID, goodsTime, price, WhileConnecting({this, &UIShop::OnRefreshed}));
    };
    ShopPrompts::ConfirmRefresh(*MainShop, {this, send});
}

void UIShop::OnRefreshed() {
    const int counter = MainShop->RefreshTimes;
    ReadGoods();
    MainShop->RefreshTimes = std::max(MainShop->RefreshTimes, counter);
    MakeBroad();
    RefreshHints();
}

void UIShop::OnBuyMoney() {
    const CurrencyType currency = MainShop->CoinType;
    const auto offer = [currency](int times) { ShopPrompts::OfferCurrency(currency, times); };
    ShopTrade::CheckBuyMoney(currency, {this, offer}, WhileConnecting());
}

#include "game/ui/screens/store/gifts/UILimitGift.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/player/Player.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/store/Purchases.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/store/StorePrompts.h"
#include "game/ui/screens/store/gifts/BuyGiftDialog.h"
#include "game/ui/screens/store/gifts/LevelGiftOffer.h"
#include "game/ui/screens/store/gifts/UIBlock_Gift.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UILimitGift, m_listbTopButton, FundsButton, Packs, scrollview, EmptyNote, ("private"), m_nowPage)

void UILimitGift::Initialize() {
    StorePage::Initialize();
    for (int i = 0; i < m_listbTopButton.size(); ++i)
        m_listbTopButton[i]->onClick += {this, [this, i] { ClickTop(special + i); }};
    FundsButton->object().setActive(StaticActivityQuest::IsAnyFundOnSale());
    FundsButton->onClick += {this, [] { CUIManager::showActivityQuestUI(0, 0); }};
    ClickTop(special);

    Purchases::Instance()->onGiftSeen += {this, &UILimitGift::RefreshUI};
    Purchases::Instance()->Connect();
    StorePrompts::SendPendingReceipts(*this, IAPType::GiftIAP);
}

void UILimitGift::RefreshUI() {
    if (isDestroyed()) return;
    const List<Ref<LevelGift>> packs = PacksOfPage();
    bool earlierAreBought = true;
    Packs->Show<UIBlock_Gift>(packs.size(), [&](UIBlock_Gift& card, int i) {
        card.Show(packs[i], m_nowPage == series && !earlierAreBought);
        card.m_Button->onClick.set({this, [this, &card, pack = packs[i]] { Confirm(pack, card.Hindrance()); }});
        NewGuideButton::AddNewGuideButton(card.object(), "Button", "UILimitGift", concat(packs[i]->ID));
        earlierAreBought &= packs[i]->ServerAmount > 0;
    });
    EmptyNote->setActive(packs.empty());
}

bool UILimitGift::OnUndo() {
    MarkHintSeen(HintType::eIAP, "eIAP");
    return StorePage::OnUndo();
}

void UILimitGift::ClickTop(int page) {
    m_nowPage = page;
    for (int i = 0; i < m_listbTopButton.size(); ++i)
        m_listbTopButton[i]->setNormalSprite(special + i == page ? "tab_on" : "tab_off");
    RefreshUI();
    scrollview->scrollToStart();
}

List<Ref<LevelGift>> UILimitGift::PacksOfPage() const {
    List<Ref<LevelGift>> packs;
    for (const auto& [id, pack] : ThePlayer().PlayerLevelGiftData->LevelGiftRecord)
        if (pack->page == m_nowPage && pack->IsOnOffer() && !pack->HasEnded()) packs.add(pack);
    std::ranges::sort(packs, {}, [](const Ref<LevelGift>& pack) { return std::pair(pack->Sequence, pack->ID); });
    return packs;
}

void UILimitGift::Confirm(const Ref<LevelGift>& pack, std::string_view hindrance) {
    if (!hindrance.empty()) return TheWindows().ShowAlertKey(hindrance);
    if (!StorePrompts::CheckMayBuy()) return;
    Ref<BuyGiftDialog> dialog;
    if (pack->DailyReward > 0) dialog = TheWindows().ShowWindow<BuyGiftDialog2_2>(StorePrompts::confirmation);
    else dialog = TheWindows().ShowWindow<BuyGiftDialog>(StorePrompts::confirmation);
    if (dialog)
        dialog->SetItem(*pack, {this, [this, pack] { LevelGiftOffer::Buy(pack, {this, &UILimitGift::RefreshUI}); }});
}

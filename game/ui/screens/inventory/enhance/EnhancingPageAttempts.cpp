#include "engine/widgets/input/Pointers.h"
#include "engine/widgets/text/Translations.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/net/CUIWebService.h"
#include "game/rules/ItemId.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/screens/inventory/enhance/EnhancingPage.h"
#include "game/ui/screens/inventory/enhance/FastEnchanceLog.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceMotion.h"

void EnhancingPage::Enhance(Enhancement::Kind kind) {
    using enum Enhancement::Kind;
    if (Workshop->Connecting) return;
    SkipFastEnchance();
    if (kind == master && ThePlayer().GetVIPService("MasterEnchance") == 0) {
        CUIManager::ShowVIPDialog("MasterEnchance", "", true);
    } else if (CheckHeroLevel() && CheckCost(kind)) {
        if (kind == fast) run(FastEnchance());
        else CUIWebService::CheckConnect({this, [this, kind] { SendIfShown(kind); }});
    }
}

// While the device was offline the player may have turned to another page.
void EnhancingPage::SendIfShown(Enhancement::Kind kind) {
    if (isRunning()) run(SendOne(kind));
}

bool EnhancingPage::CheckHeroLevel() const {
    if (order.piece->iBonus < ThePlayer().Level()) return true;
    Tell(Translations::text("UI41011"));
    return false;
}

bool EnhancingPage::CheckCost(Enhancement::Kind kind) {
    if (order.piece->IsMaxEnchanceLevel()) {
        Workshop->OnClose();
        return false;
    }
    // A batch ends when the coins do, so those for its first attempt are enough.
    if (kind != Enhancement::Kind::master && !CanPayCoins(*Workshop, order.Step().coins)) return false;
    const Enhancement::Price price = order.PriceOf(kind);
    if (price.tickets <= Enhancement::TicketsOwned()) return CUIManager::CheckPrice(CurrencyType::Gem, price.gems);
    TheWindows().ShowAlertKey("UI1003");
    return false;
}

Routine EnhancingPage::SendOne(Enhancement::Kind kind) {
    const Ref<UIEnchanceMotion> motion = TheWindows().ShowWindow<UIEnchanceMotion>(ShowWindowParam::eNone);
    if (!motion) co_return;
    motion->Init(order.piece, order.piece->iBonus);
    _Send(kind, UIEnchanceMotion::hammeringSeconds);
    while (Workshop->Connecting) co_await nextFrame();

    const auto finish = [this] {
        EndOfShow();
        if (order.piece->IsMaxEnchanceLevel()) Workshop->OnClose();
    };
    if (motion) motion->SetResult(HasSucceeded(), {this, finish});
}

Routine EnhancingPage::FastEnchance() {
    GameSoundManager::Instance()->PlaySoundUI("UI_Enchance_motion_Open");
    _Send(Enhancement::Kind::fast, 0);
    while (Workshop->Connecting) co_await nextFrame();

    Pointers::changeMeaningOfLastTap(); // another would pay for the next batch
    if (m_listLog.empty()) Workshop->Refresh();
    else m_FastLog->ShowLog(m_listLog);
}

void EnhancingPage::_Send(Enhancement::Kind kind, float overlayDelaySeconds) {
    m_iOldPower = order.piece->belongHero ? order.piece->belongHero->Power() : 0;
    m_listLog.clear();
    const auto keep = [this](const List<EnchanceCost>& attempts) { m_listLog = attempts; };
    order.Send(kind, overlayDelaySeconds, {this, keep}, Workshop->WhileConnecting());
}

void EnhancingPage::SkipFastEnchance() { m_FastLog->Skip(); }

void EnhancingPage::ShowAfterAttempt(const EnchanceCost& attempt) {
    ItemId then = ItemId::Of(order.piece->ID);
    then.enhanceLevel = attempt.m_iLevel;
    then.enhanceExp = attempt.m_iExp;
    const Ref<Item> preview = make<Item>(then.ToText());
    Workshop->ShowPiece(preview);
    _Refresh(preview);
}

void EnhancingPage::EndOfShow() {
    Workshop->Refresh();
    if (const Ref<Hero> wearer = order.piece->belongHero; wearer && HasSucceeded())
        TheWindows().ShowHeroForce(m_iOldPower, wearer->m_iHeroID);
}

#include "game/ui/screens/menu/topbar/BuyStaminaDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerItemUse.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/rules/StaminaOffer.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(BuyStaminaDialog, Background, Text, OKText, CancelText, OKBtn, CancelBtn, StaminaItemGrid, StaminaItems,
         ("private"), m_iNeedStamina, itemDic, m_addedHeight)

void BuyStaminaDialog::Initialize() {
    const List<int>& itemIDs = TheTables().m_StaminaItemList;
    for (int i = 0; i < StaminaItems.size(); ++i) {
        StaminaItems[i]->object().setActive(itemIDs.hasIndex(i));
        if (itemIDs.hasIndex(i))
            StaminaItems[i]->object().get<Button>()->onClick += {this, [this, id = itemIDs[i]] { UseItem(id); }};
    }
    StaminaItemGrid->arrange();

    OKText->setKey("LS7");
    CancelText->setKey("LS8");
    OKBtn->onClick += {this, [this] { ReportItemUsesThen(WhileConnecting({this, &BuyStaminaDialog::Buy})); }};
    CancelBtn->onClick += {this, &BuyStaminaDialog::OnUndo};
    // A battle that is entered from a window above it would be answered with a stamina that lacks them.
    onNewWindow += {this, &BuyStaminaDialog::ReportItemUses};
    onClose += {this, &BuyStaminaDialog::ReportItemUses};
    onDestroy += {this, &BuyStaminaDialog::ReportItemUses};
    // The store may have brought a VIP level that allows more.
    onShow += {this, &BuyStaminaDialog::RefreshUI};
    RefreshUI();
}

void BuyStaminaDialog::RefreshUI() {
    Player& player = ThePlayer();
    const StaminaOffer offer = The<PlayerResources>().NextStaminaOffer();
    const std::string_view countColor = offer.IsAllowed() ? CUIManager::greenlb : CUIManager::redlb;
    Text->setText(FillText("UI10001", {{"%money", offer.cost},
                                       {"%stamina", offer.gain},
                                       {"%count", concat(countColor, offer.count)},
                                       {"%total", concat(offer.totalcount, "[-]")}}));
    FitToText();

    const List<int>& itemIDs = TheTables().m_StaminaItemList;
    for (int i = 0; i < std::min(StaminaItems.size(), itemIDs.size()); ++i) {
        const int owned = player.GetItemAmountByID(itemIDs[i]);
        StaminaItems[i]->SetItem(make<Item>(itemIDs[i]));
        StaminaItems[i]->ItemAmount->setText(concat("x", owned));
        StaminaItems[i]->Gray(owned == 0);
    }
}

void BuyStaminaDialog::FitToText() {
    constexpr float roomForText = 102;
    const float wanted = std::max(0.f, Text->height() - roomForText);
    const float growth = wanted - std::exchange(m_addedHeight, wanted);
    const auto raise = [](SceneObject& part, float by) { part.setLocalPosition(part.localPosition() + Vec3::up * by); };
    Background->setHeight(Background->height() + growth);
    raise(object(), std::trunc(growth / 2));
    raise(OKBtn->object(), -growth);
    raise(CancelBtn->object(), -growth);
}

void BuyStaminaDialog::UseItem(int itemID) {
    Player& player = ThePlayer();
    PlayerResources& resources = The<PlayerResources>();
    const int points = TheTables().mItemTable.GetValue(itemID, "Item_ExtentionValue", 0);
    if (!resources.CheckStamina(points, true) || player.GetItemAmountByID(itemID) == 0) return;
    if (!resources.CheckStamina(1, false)) return TheWindows().ShowAlertKey("UI1010");

    player.SetStamina(resources.noUpdateStamina() + points, resources.StaminaTime());
    player.fnUpdateUI();
    player.DeleteItem(itemID, 1, false);
    ++itemDic[concat(itemID)];
    RefreshUI();
}

void BuyStaminaDialog::ReportItemUsesThen(const Action& next) {
    if (itemDic.empty()) return next.callIfSet();
    if (!IsPlayerGone()) The<PlayerItemUse>().UseItemByIDToServer(std::exchange(itemDic, {}), next);
}

void BuyStaminaDialog::Buy() {
    PlayerResources& resources = The<PlayerResources>();
    CUIManager& windows = TheWindows();
    const StaminaOffer offer = resources.NextStaminaOffer();
    if (!resources.CheckStamina(offer.gain, false)) windows.ShowAlertKey("UI1010");
    else if (!offer.IsAllowed()) windows.ShowVIPDialog("StaminaRecoveryTime", "", true);
    else if (windows.CheckPrice(CurrencyType::Gem, offer.cost))
        resources.BuyStamina(WhileConnecting({this, [this, gain = offer.gain] { ShowResult(gain); }}));
}

void BuyStaminaDialog::ShowResult(int gain) {
    GameSoundManager::Instance()->PlaySoundUI("UI_GetPower");
    const std::string result = FillText("UI10004", {{"%stamina", gain}});
    if (m_iNeedStamina == -1) {
        Alert(result);
        // The next purchase may cost more, so nobody gets it by tapping once more.
        return OnClose();
    }
    RefreshUI();

    const auto closeWhenEnough = [this] {
        if (std::cmp_greater(ThePlayer().Stamina(), m_iNeedStamina)) OnClose();
    };
    TheWindows().ShowMessage(Translations::text("UI10002"), "", result, {this, closeWhenEnough});
}

#include "game/ui/framework/items/ItemSlot.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerItemActions.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/manager/Surroundings.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(ItemSlot, resoursepath, isMaterial, ("optional"), ItemIcon, Itemgrade, IsChip, S_LV, IsFetter, lockSprite,
         unLockSprite, enchantingSprite, ItemAmount, ItemLevel, Plus, informationLb, belongHeroMark, chooseRankUp,
         chooseSprite, btn_TreasureInfo, ("private"), m_item, ItemID, tableID, Amount, IsChipItem, belongHero, openTip,
         gettip, Nowtime, wiondow)

namespace {

constexpr int lastUnframedItemID = 100, itemTipDepth = 600;
constexpr float itemTipDelaySeconds = 0.3f;

/// What a box may hold, each kind and rank once.
List<Ref<Item>> contentsOfBox(const Item& box) {
    List<Ref<Item>> contents;
    if (box.Type != ItemType::TreasureBox && box.Type != ItemType::SelfChooseTreasureBox) return contents;
    for (const Ref<Item>& item : PlayerItemActions::GetSelfChooseTreasureBox(box.tableID).values()) {
        const auto isAlike = [&item](const Ref<Item>& other) {
            return other->tableID == item->tableID && other->iRank == item->iRank;
        };
        if (!contents.findIf(isAlike)) contents.add(item);
    }
    return contents;
}

} // namespace

Ref<ItemSlot> ItemSlot::Create(const Ref<SceneObject>& parent) {
    return instantiate(ReadAssetFile::Load<SceneObject>(Path), parent)->get<ItemSlot>();
}

void ItemSlot::SetItem(const Ref<Item>& item, bool showTip, ItemSlotType type, bool isBigIcon, bool isNewEquip) {
    m_item = item;
    ItemID = item ? item->ID : "";
    tableID = item ? item->tableID : 0;
    Amount = item ? item->Amount : 0;
    const ItemType kind = item ? item->Type : ItemType::None;
    IsChipItem = kind == ItemType::Orb || kind == ItemType::Chip;

    if (item) ShowItem(isBigIcon);
    else ShowFace(type == ItemSlotType::Add ? "Texture/Icon/icon_pack_07" : "", "", "");
    SetShown(ItemLevel, false);
    SetShown(IsChip, IsChipItem);
    SetShown(IsFetter, kind == ItemType::Fetter);
    SetShown(S_LV, kind == ItemType::NewEquip || kind == ItemType::Rune);
    if (type == ItemSlotType::None || type == ItemSlotType::Info) SetShown(ItemAmount, type == ItemSlotType::None);
    ShowEquipMarks(isNewEquip && kind == ItemType::NewEquip);
    SetShown(btn_TreasureInfo, item && !contentsOfBox(*item).empty());
    if (btn_TreasureInfo) btn_TreasureInfo->onClick.addOnce({this, &ItemSlot::OpenBoxContents});
    if (item && showTip) SetTip();
    if (item && isMaterial) ShowMaterialCount();
}

void ItemSlot::ShowFace(std::string_view icon, std::string_view frame, std::string_view amount) {
    if (ItemIcon) ItemIcon->setTexture(icon.empty() ? nullptr : ReadAssetFile::Load<Texture>(icon));
    if (Itemgrade) Itemgrade->setSprite(frame);
    if (ItemAmount) ItemAmount->setText(amount);
}

void ItemSlot::ShowItem(bool isBigIcon) {
    if (isBigIcon) m_item->Icon = m_item->BigIcon();
    const bool isFramed = tableID > lastUnframedItemID || isBigIcon;
    ShowFace(resoursepath + m_item->Icon, isFramed ? m_item->FrameSprite() : "",
             Amount == 0 ? "" : concat("x", Amount));
}

void ItemSlot::ShowEquipMarks(bool isNewEquip) {
    belongHero = isNewEquip ? m_item->belongHero : nullptr;
    SetShown(belongHeroMark, belongHero != nullptr);
    SetShown(Plus, isNewEquip);
    if (Plus && isNewEquip) Plus->setText(m_item->GetEnchancePlusString());
    SetShown(enchantingSprite, m_item && m_item->Type == ItemType::NewEquip && m_item->IsHaveEnchanting());
    SetShown(lockSprite, false);
    SetShown(unLockSprite, false);
    if (isNewEquip) RefreshLockSprite();
}

void ItemSlot::ShowMaterialCount() {
    if (!ItemAmount) return;
    const int owned = ThePlayer().GetItemAmountByID(ItemID);
    SetShown(ItemAmount, true);
    ItemAmount->setText(concat(Amount, "/", owned));
    ItemAmount->setColor(owned < Amount ? Color::red : Color::green);
}

void ItemSlot::RefreshLockSprite() {
    if (lockSprite && unLockSprite) SetShown(ItemAmount, false);
    const bool showsLock = m_item && TheTables().IsVersionEnable(VersionControl::EquipmentLock);
    SetShown(lockSprite, showsLock && m_item->iLock != 0);
    SetShown(unLockSprite, showsLock && m_item->iLock == 0);
}

void ItemSlot::CloseEquipMark() { SetShown(belongHeroMark, false); }

void ItemSlot::Gray(bool gray, bool isGrayOutside, bool isShowInformation) {
    if (ItemIcon) ItemIcon->setShader(gray ? Widget::grayShader : Widget::plainShader);
    if (Itemgrade) Itemgrade->setColor(gray && isGrayOutside ? Color::gray : Color::white);
    if (informationLb) informationLb->setText(isShowInformation ? Translations::text("UI690012") : "");
}

void ItemSlot::Show() {
    for (const Ref<Widget>& part : List<Ref<Widget>>{ItemIcon, Itemgrade, ItemAmount}) SetShown(part, true);
    SetShown(IsChip, IsChipItem);
}

void ItemSlot::Hide() {
    for (const Ref<Widget>& part : List<Ref<Widget>>{ItemIcon, Itemgrade, ItemAmount, IsChip, ItemLevel, S_LV})
        SetShown(part, false);
}

void ItemSlot::SetTip() {
    const Ref<Button> button = object().getOrAdd<Button>();
    if (m_item && m_item->Type == ItemType::NewEquip) button->onClick.set({this, &ItemSlot::OpenDetails});
    button->onPress.addOnce({this, &ItemSlot::OnPress});
    button->onRelease.addOnce({this, &ItemSlot::HideTip});
}

void ItemSlot::OnPress() { openTip = m_item && !Surroundings::IsTutorialActive(); }

void ItemSlot::update() {
    if (openTip && !gettip && (Nowtime += Clocks::unscaled.delta()) > itemTipDelaySeconds) ShowTip();
}

void ItemSlot::ShowTip() {
    gettip = true;
    if (wiondow) return;
    wiondow = ScreenLinks::ItemTip.Float();
    if (wiondow) wiondow->getOrAdd<Panel>()->setDepth(std::max(itemTipDepth, Panel::governing(object())->depth() + 1));
    ScreenLinks::ItemTip.Fill(wiondow, *this);
}

void ItemSlot::HideTip() {
    openTip = gettip = false;
    Nowtime = 0;
    if (const Ref<SceneObject> tip = std::exchange(wiondow, nullptr)) tip->get<CUIWindow>()->OnUndo();
}

void ItemSlot::OpenDetails() {
    if (m_item && m_item->Type == ItemType::NewEquip && !Surroundings::IsTutorialActive())
        ScreenLinks::ItemDetails.OpenOnce(ShowWindowParam::eMask, m_item);
}

void ItemSlot::OpenBoxContents() {
    if (m_item && !Surroundings::IsTutorialActive())
        ScreenLinks::BoxContents.OpenOnce(ShowWindowParam::eMask, m_item, contentsOfBox(*m_item));
}

void ItemSlot::ItemRankUpChoose(const Ref<Item>& rankUpItem) {
    CUIManager& ui = TheWindows();
    if (m_item->belongHero) return ui.ShowAlertKey("UI510006");
    if (m_item->iLock != 0) return ui.ShowAlertKey("BagLockedMaterial");
    if (const int needed = rankUpItem->item_RankUpEnchance; rankUpItem->iBonus < needed)
        return Alert(FillText("UI510013", {{"%num", needed}}));

    ItemRankUpManager& rankUp = *ThePlayer().itemRankUpManager;
    if (rankUp.itemRankUpChooseList.remove(m_item)) return SetShown(chooseRankUp, false);
    if (rankUp.itemRankUpChooseList.size() >= rankUp.maxChoose) return ui.ShowAlertKey("UI510007");
    rankUp.itemRankUpChooseList.add(m_item);
    SetShown(chooseRankUp, true);
}

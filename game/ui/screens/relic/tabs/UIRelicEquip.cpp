#include "game/ui/screens/relic/tabs/UIRelicEquip.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/relics/RelicStock.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/relic/RelicLooks.h"

DESCRIBE(UIRelicEquip, slot, relic_name, effect, equiplb, equipBtn, breakBtn, ("private"), onChanged, m_item)

void UIRelicEquip::Initialize() {
    equipBtn->onClick += {this, &UIRelicEquip::onEquip};
    breakBtn->onClick += {this, &UIRelicEquip::onBreak};
}

void UIRelicEquip::Init(const Ref<Item>& item) {
    m_item = item;
    slot->SetItem(item, false, ItemSlotType::Info);
    relic_name->setText(item->ColorName());
    equiplb->setKey(TheRelics().record.contains(item->iNewEquipType) ? "UI290041" : "UI290002");
    equipBtn->setUsable(RelicStock::WouldImprove(*item));

    AttributeMap attributes;
    const float share = TheTables().mRelic.GetValue(item->ExtentionValue, "TransPower", 100.f) * 0.01f;
    RelicRecord::updateRelicMainAttr(attributes, item->ExtentionValue, share);
    effect->setText(join(ItemLooks::BonusLines(attributes), "\n"));
}

void UIRelicEquip::onEquip() {
    const auto finish = [this, power = SharedPowerWatch()] {
        OnUsedUp();
        power.ShowChange();
    };
    TheRelics().ChangeRelic(m_item->iNewEquipType, m_item->tableID, WhileConnecting({this, finish}));
}

void UIRelicEquip::onBreak() {
    TheRelics().BreakRelic(m_item->tableID, WhileConnecting({this, &UIRelicEquip::OnUsedUp}));
}

void UIRelicEquip::OnUsedUp() {
    ThePlayer().DeleteItem(m_item->tableID, 1, true);
    onChanged.callIfSet();
    OnClose();
}

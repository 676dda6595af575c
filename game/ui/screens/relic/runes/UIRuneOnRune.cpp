#include "game/ui/screens/relic/runes/UIRuneOnRune.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/relics/Relic.h"
#include "game/model/relics/Runes.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/relic/runes/RuneList.h"
#include "game/worth/Attributes.h"

DESCRIBE(UIBlock_Rune, broad, m_LbOther, m_MainItem, m_LbItemName, m_LbItemAttr)
DESCRIBE(UIRuneOnRune, m_LeftTop, m_LeftDown, RightScroll, Btn_TakeOut, Btn_Cencel, Btn_Switch)

void UIBlock_Rune::SetItem(const Ref<Item>& item, const Ref<Item>& compare) {
    broad->setActive(item != nullptr);
    m_LbOther->setActive(!item);
    m_MainItem->SetItem(item, false, ItemSlotType::Info);
    if (!item) return;

    m_LbItemName->setText(item->Name);
    List<std::string> lines;
    for (const auto& [attribute, value] : item->GetAttr(0)) {
        lines.add(concat("[FFE300]", CommonData::ItemAttrToString(attribute), "[-] +", HundredthsText(value)));
        if (!compare) continue;
        const int difference = value - compare->GetAttr(0).valueOr(attribute);
        lines.back() += concat(difference < 0 ? " [FF0000]" : " [00FF00]+", HundredthsText(difference), "[-]");
    }
    m_LbItemAttr->setText(join(lines, "\n"));
}

void UIRuneOnRune::Initialize() {
    Btn_TakeOut->onClick += {this, &UIRuneOnRune::Unequip};
    Btn_Cencel->onClick += {this, &UIRuneOnRune::Leave};
    Btn_Switch->onClick += {this, &UIRuneOnRune::OnSwitch};
}

void UIRuneOnRune::SetLeftTop(const Ref<Item>& item) {
    m_LeftTop->SetItem(item);
    m_LeftDown->SetItem(nullptr);
    SetShown(Btn_TakeOut, item != nullptr);
}

void UIRuneOnRune::MakeRightBorder(int slot, const Relic& relic) {
    SetSlot(relic.id, slot);
    const auto choose = [this](const Ref<Item>& rune) {
        m_LeftDown->SetItem(rune, m_LeftTop->m_MainItem->m_item);
        RightScroll->Mark(rune);
    };
    RightScroll->Show(Runes::SocketOf(relic, slot).kind, {this, choose});
}

void UIRuneOnRune::OnSwitch() {
    if (const Ref<Item> chosen = m_LeftDown->m_MainItem->m_item) Fit(*chosen);
    else Tell(Translations::text("UI40007"));
}

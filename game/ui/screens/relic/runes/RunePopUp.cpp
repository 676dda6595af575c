#include "game/ui/screens/relic/runes/RunePopUp.h"

#include "engine/widgets/text/Translations.h"
#include "game/model/items/Item.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/relics/Runes.h"
#include "game/session/Prompts.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/relic/RelicLooks.h"

DESCRIBE(RunePopUp, ("private"), m_Relic, m_iSlotID)

void RunePopUp::SetSlot(int position, int slot) {
    m_Relic = TheRelics().record.valueOr(position);
    m_iSlotID = slot;
}

void RunePopUp::Fit(const Item& rune) {
    if (rune.Item_SubType != Runes::SocketOf(*m_Relic, m_iSlotID).kind) return Tell(Translations::text("UI300002"));
    Runes::Fit(m_Relic, m_iSlotID, rune.tableID, ThenLeave());
}

void RunePopUp::Unequip() { Runes::TakeOut(m_Relic, m_iSlotID, ThenLeave()); }

Completion RunePopUp::ThenLeave(const Action& first) {
    return WhileConnecting({this, [this, first, power = SharedPowerWatch()] {
                                first.callIfSet();
                                power.ShowChange();
                                Leave();
                            }});
}

std::string RunePopUp::AttributesOf(const Item& rune) { return join(ItemLooks::BonusLines(rune.GetAttr(0)), "\n"); }

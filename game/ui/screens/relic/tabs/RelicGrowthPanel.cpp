#include "game/ui/screens/relic/tabs/RelicGrowthPanel.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/relics/Relic.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/TargetsLocked.h"
#include "game/ui/screens/relic/RelicLooks.h"
#include "game/ui/screens/relic/RelicSlot.h"
#include "game/ui/screens/relic/UIRelic.h"

DESCRIBE(RelicGrowthPanel, Nowslot, RelicName, Favour, NowTitle, NewTitle, nowattr, newattr, Outcome, Next, AtTop,
         Materials, Effects, slotList, MaterialCost, ("private"), m_UIRelic, m_relic, HasBreakMat, HasBreakCost, isAni,
         isAccepted)

void RelicGrowthPanel::whenCreated() {
    m_UIRelic = object().getAbove<UIRelic>();
    ThePlayer().fnUpdateUI += {this, &RelicGrowthPanel::refresh};
    Nowslot->slot->Btn->onClick += {this, [this] { m_UIRelic->showRelicInfo(m_relic); }};
}

void RelicGrowthPanel::whenDisabled() {
    isAni = false;
    Effects->setActive(false);
}

void RelicGrowthPanel::Init(const Ref<Relic>& relic) {
    m_relic = relic;
    Nowslot->Init(*relic);
    RelicName->setText(relic->RelicName());
    Favour->setText(RelicFavourText(*relic));
    Draw();
}

void RelicGrowthPanel::refresh() {
    if (isRunning() && !isAni) Init(m_relic);
}

Ref<Relic> RelicGrowthPanel::Preview() const {
    const Ref<Relic> copy = make<Relic>();
    copy->Init(m_relic->id, m_relic->itemID);
    for (int Relic::* value : {&Relic::level, &Relic::star, &Relic::levelBreakLv, &Relic::starBreakLv})
        (*copy).*value = (*m_relic).*value;
    return copy;
}

void RelicGrowthPanel::Compare(const Ref<Relic>& next, const std::string& nowTitle, const std::string& newTitle) {
    NowTitle->setText(nowTitle);
    nowattr->setText(RelicAttributeText(*m_relic));
    Next->setActive(next != nullptr);
    AtTop->setActive(!next);
    if (!next) return;
    NewTitle->setText(newTitle);
    newattr->setText(RelicAttributeText(*next));
}

void RelicGrowthPanel::setMat(const List<Ref<Item>>& list) {
    List<Ref<Item>> materials, money;
    for (const Ref<Item>& entry : list) (entry->Type == ItemType::None ? money : materials).add(entry);
    HasBreakMat = The<PlayerBag>().checkItemList(materials);
    HasBreakCost = The<PlayerBag>().checkItemList(money);

    FillRowOf(slotList, materials,
              [](ItemSlot& cell, const Ref<Item>& entry) { ItemLooks::ShowNeeded(cell, entry, true); });
    MaterialCost->object().parent()->setActive(!money.empty());
    if (!money.empty())
        MaterialCost->setText(CostText(money.back()->Amount, ThePlayer().GetItemAmountByID(money.back()->ID)));
}

bool RelicGrowthPanel::IsBusy() const { return isAni || m_UIRelic->Connecting; }

void RelicGrowthPanel::TellTooFewCoins() { CUIManager::ShowNoCoinDialog(nullptr); }

Routine RelicGrowthPanel::Perform(Callback<void(const Completion&)> send, Callback<Show()> outcome, Action after) {
    const SharedPowerWatch power;
    isAni = true;
    isAccepted = false;
    {
        const TargetsLocked lock;
        send(m_UIRelic->WhileConnecting({this, [this] { isAccepted = true; }}));
        while (m_UIRelic->Connecting) co_await nextFrame();

        if (isAccepted) {
            const Show show = outcome();
            Outcome->setText(show.text);
            Effects->setActive(true);
            Effects->get<ClipPlayer>()->play(show.clip);
            co_await seconds(show.redrawSeconds);
            Effects->setActive(false);
        }
    }
    isAni = false;
    Init(m_relic);
    if (!isAccepted) co_return;
    after.callIfSet();
    power.ShowChange();
}

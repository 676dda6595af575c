#include "game/ui/screens/relic/tabs/UIRelicBreak.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/relics/RelicStock.h"
#include "game/ui/screens/relic/RelicLooks.h"

DESCRIBE(UIRelicBreak, Checks, oneBreak, ("private"), onChanged)

void UIRelicBreak::Initialize() {
    for (const Ref<Toggle>& check : Checks) check->onChange += {this, &UIRelicBreak::RefreshButton};
    oneBreak->onClick += {this, &UIRelicBreak::onBreak};
    RefreshButton();
}

void UIRelicBreak::RefreshButton() { oneBreak->setUsable(!TickedStacks().empty()); }

List<int> UIRelicBreak::TickedRanks() const {
    List<int> ranks;
    for (int i = 0; i < Checks.size(); ++i)
        if (Checks[i]->isOn()) ranks.add(i + 1);
    return ranks;
}

List<Ref<Item>> UIRelicBreak::TickedStacks() const {
    List<Ref<Item>> stacks = RelicStock::Stacks();
    stacks.removeIf([ranks = TickedRanks()](const Ref<Item>& stack) { return !ranks.contains(stack->iRank); });
    return stacks;
}

void UIRelicBreak::onBreak() {
    const List<Ref<Item>> stacks = TickedStacks();
    // A second tap may come while the window closes.
    if (stacks.empty()) return;
    const auto finish = [this] {
        onChanged.callIfSet();
        OnClose();
    };
    TheRelics().BreakAllRelic(TickedRanks(), stacks, WhileConnecting({this, finish}));
}

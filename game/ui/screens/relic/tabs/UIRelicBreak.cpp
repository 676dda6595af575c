#include "game/ui/screens/relic/tabs/UIRelicBreak.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/relics/RelicStock.h"
#include "game/ui/screens/relic/RelicLooks.h"

DESCRIBE(UIRelicBreak, Checks, oneBreak, ("private"), onChanged)

void UIRelicBreak::Initialize() { oneBreak->onClick += {this, &UIRelicBreak::onBreak}; }

void UIRelicBreak::onBreak() {
    List<int> ranks;
    for (int i = 0; i < Checks.size(); ++i)
        if (Checks[i]->isOn()) ranks.add(i + 1);
    List<Ref<Item>> stacks = RelicStock::Stacks();
    stacks.removeIf([&ranks](const Ref<Item>& stack) { return !ranks.contains(stack->iRank); });
    if (stacks.empty()) return;

    const auto finish = [this] {
        onChanged.callIfSet();
        OnClose();
    };
    TheRelics().BreakAllRelic(ranks, stacks, WhileConnecting({this, finish}));
}

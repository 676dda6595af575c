#include "game/model/items/Melting.h"

#include "game/foundation/containers/Algorithms.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/player/money/PlayerWallet.h"

List<Ref<Item>> Melting::Candidates() {
    List<Ref<Item>> stacks = The<PlayerBag>().GetItemLists();
    stacks.removeIf(
        [](const Ref<Item>& stack) { return stack->MeltingMoney == 0 || stack->iLock != 0 || stack->Amount < 1; });
    Algorithms::SortList::Sort(stacks, [](const Ref<Item>& stack) {
        return std::tuple(stack->iRank, stack->UseLevel, stack->tableID, stack->iBonus);
    });
    return stacks;
}

int Melting::SpareUnits(const Item& stack) {
    return std::max(stack.Amount - The<PlayerHeroes>().ListItemBatterThenHave(stack).size(), 0);
}

void Melting::Melt(const Dictionary<std::string, int>& items, float overlayDelaySeconds,
                   const Callback<void(const Ref<Item>&)>& onFind, const Completion& done) {
    const auto read = [items, onFind](const CJsonValue& reply) -> Result<> {
        if (!reply.Contains("meltingMoney")) return ModelRequest::Lacks("the embers");
        Player& player = ThePlayer();
        for (const auto& [id, amount] : items) player.DeleteItem(id, amount, true);
        The<PlayerWallet>().SetMeltingMoney(reply.Get<unsigned>("meltingMoney"));
        if (const std::string id = reply.Get("itemID", ""); !id.empty()) {
            const Ref<Item> find = make<Item>(id, reply.Get("amount", 1));
            The<PlayerBag>().ParseItem(*find);
            onFind(find);
        }
        player.fnUpdateUI();
        return {};
    };
    ModelRequest("item/meltingitem", ValueMap{{"items", toJson(toValue(items))}})
        .OverlayAfter(overlayDelaySeconds)
        .Send(read, done);
}

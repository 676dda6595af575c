#include "game/model/items/ItemRankUpManager.h"

#include "engine/widgets/text/Translations.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Enhancement.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/session/Main.h"

DESCRIBE(ItemRankUpManager, itemRankUpChooseList, maxChoose, itemID, hero, index, mainItem)

namespace {

void ShowRankUpRefusal(std::string_view code) {
    if (code == "3333") Alert("no Hero");
    else if (code == "4444") Alert("no Coin");
    else if (code == "5555") Alert("Equip Error");
    else if (code == "6666") Alert("Data Error");
    else if (code == "7777") Tell(Translations::text("UI1027"), Main::Logout);
}

} // namespace

void ItemRankUpManager::ResetAll() {
    maxChoose = 0;
    itemID.clear();
    hero = nullptr;
    index = 0;
}

void ItemRankUpManager::UseItemRankUp(const Action& ac) {
    GameSoundManager::Instance()->PlaySoundUI("UIEnchanting_01");
    if (!mainItem || !TheTables().IsVersionEnable(VersionControl::ItemRankUp)) return;

    ValueMap body{{"targetItemID", itemID}, {"heroID", concat(hero ? hero->m_iHeroID : 0)}, {"index", index}};
    for (int i = 0; i < itemRankUpChooseList.size(); ++i)
        body[concat("materialItemID", i)] = itemRankUpChooseList[i]->ID;

    const auto read = [this, ac](const CJsonValue& reply) -> Result<> {
        if (!reply.Contains("errorCode")) return ModelRequest::Lacks("its outcome");
        if (const std::string code = reply["errorCode"].text(); code != "0") {
            ShowRankUpRefusal(code);
            return ModelRequest::Refused();
        }
        Apply(ac);
        return {};
    };
    ModelRequest("hero/useitemrankup", body).Send(read, {});
}

void ItemRankUpManager::Apply(const Action& onShown) {
    Player& player = ThePlayer();
    const int coins = mainItem->item_RankUpCoinAmount;
    const std::string oldID = mainItem->ID, newID = mainItem->GetItemRankUpItemID();

    for (const Ref<Item>& material : itemRankUpChooseList) player.DeleteItem(*material, 1);
    if (!mainItem->belongHero) The<PlayerBag>().AddItemToItemBagAndDeleteOldItem(newID, oldID);
    // The units that are left of a stack keep their id.
    if (player.GetItemByID(oldID) == mainItem) mainItem = make<Item>(oldID);
    mainItem->ID = newID;
    mainItem->RefreshItem();
    RefreshWearerOf(*mainItem);
    The<PlayerWallet>().SpendMoney(EMoney::eCoin, coins);

    Present::Items({mainItem}, onShown);
    player.fnUpdateUI();
}

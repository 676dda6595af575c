#include "game/battle/contents/zones/BuffItemManager.h"

#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/contents/drops/TreasureObjectPool.h"
#include "game/battle/dungeon/placements/DungeonObject.h"
#include "game/data/CommonData.h"

DESCRIBE(BuffItemManager, ("private"), buffItemDatas, buffItems, buffItemsPool)

void BuffItemManager::BuffItemData::AddEffect(int effectID) {
    if (effectID != 0) effects.add(make<FightEffect>(EffectTable(effectID), nullptr))->Init(1, 0);
}

void BuffItemManager::BuffItemData::AddBuffs(CharController& character) const {
    for (int i = effects.size() - 1; i >= 0; --i) character.Influence()->PassiveAddBuff(effects[i]);
}

Ref<BuffItemManager> BuffItemManager::Instance() {
    if (!instance) instance = SceneObject::create("BuffItemManager")->add<BuffItemManager>();
    return instance;
}

Ref<SceneObject> BuffItemManager::CreateBuffItem(int buffItemID) {
    List<Ref<SceneObject>>& idle = buffItemsPool[buffItemID];
    Ref<SceneObject> item;
    if (idle.empty()) {
        CreatBuffItemData(buffItemID);
        const std::string path =
            concat(TreasureObjectPool::ItemFolder, TheTables().mBuffItemTable.GetValue(buffItemID, "model", ""));
        item = instantiate(DungeonObject::LoadAsset(path, true).as<SceneObject>());
        if (!item) logErrorOnce("The buff item ", buffItemID, " has no model ", path);
    } else {
        item = idle.front();
        idle.removeAt(0);
    }
    if (!item) return nullptr;
    buffItems.add({item, buffItemID});
    item->setActive(true);
    return item;
}

void BuffItemManager::CreatBuffItemData(int buffItemID) {
    if (buffItemDatas.contains(buffItemID)) return;
    BuffItemData data;
    for (const char* column : {"EffectID1", "EffectID2", "EffectID3", "EffectID4", "EffectID5"})
        data.AddEffect(TheTables().mBuffItemTable.GetValue(buffItemID, column, 0));
    buffItemDatas[buffItemID] = std::move(data);
}

void BuffItemManager::Interact(const Ref<CharController>& character, const Ref<SceneObject>& item) {
    const auto isThatItem = [&item](const ShownItem& shown) { return shown.item == item; };
    const ShownItem* shown = buffItems.findIf(isThatItem);
    if (!shown) return;
    buffItemDatas[shown->buffItemID].AddBuffs(*character);
    PutAway(*shown);
    buffItems.removeIf(isThatItem);
}

void BuffItemManager::ChangeRooms() {
    for (const ShownItem& shown : std::exchange(buffItems, {}))
        if (shown.item) PutAway(shown);
}

void BuffItemManager::PutAway(const ShownItem& shown) {
    shown.item->setActive(false);
    buffItemsPool[shown.buffItemID].add(shown.item);
}

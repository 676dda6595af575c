#pragma once
#include "game/foundation/Engine.h"

class CharController;
class FightEffect;

/// Makes and reuses the buff items of a battle, which are rows of the table "BuffItem". `BuffItemCreater` places them.
class BuffItemManager : public Component {
public:
    /// What one kind of item does.
    struct BuffItemData {
        /// 0 stands for none.
        void AddEffect(int effectID);
        void AddBuffs(CharController& character) const;

        List<Ref<FightEffect>> effects;
    };

    /// Each scene gets its own at the first call.
    static Ref<BuffItemManager> Instance();

    /// A shown item; nothing, with a line in the log, when it has no model.
    Ref<SceneObject> CreateBuffItem(int buffItemID);
    void CreatBuffItemData(int buffItemID);
    /// The character takes the item, if that is shown.
    void Interact(const Ref<CharController>& character, const Ref<SceneObject>& item);
    /// Hides all items.
    void ChangeRooms();

private:
    struct ShownItem {
        Ref<SceneObject> item;
        int buffItemID = 0;
    };
    static const Type description;

    void PutAway(const ShownItem& shown);

    static inline Ref<BuffItemManager> instance;

    Dictionary<int, BuffItemData> buffItemDatas;
    List<ShownItem> buffItems;
    Dictionary<int, List<Ref<SceneObject>>> buffItemsPool;
};

#pragma once
#include "game/model/items/Item.h"

/// The rank-up of a piece of equipment that the screens are preparing, and its request.
class ItemRankUpManager : public Record {
public:
    /// Keeps `mainItem` and the chosen materials.
    void ResetAll();
    /// Once the server agrees, takes materials and coins and shows the new piece. `ac` runs when that is closed.
    void UseItemRankUp(const Action& ac = {});

    List<Ref<Item>> itemRankUpChooseList; ///< the materials, an entry for each unit
    int maxChoose = 0;                    ///< how many it takes
    std::string itemID;
    Ref<Hero> hero; ///< who wears the piece, if anyone
    int index = 0;  ///< in which part slot
    Ref<Item> mainItem;

private:
    static const Type description;

    void Apply(const Action& onShown);
};

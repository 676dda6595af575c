#pragma once
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/bag/UIBackpackSetting.h"
#include "tests/support/FeatureTest.h"

using testing::Contains, testing::EndsWith, testing::Not, testing::StartsWith, testing::UnorderedElementsAre;

/// A player of the top level with coins to spare, for tests of the bag, the workshop and the relics.
class ItemScreenTest : public FeatureTest {
protected:
    static constexpr int aldric = 10101;
    // Pieces, each with its rank
    static inline const std::string whiteSword = "111001010000000000", whiteBow = "113001010000000000",
                                    whiteHelm = "121001010000000000", blueHelm = "121002030000000000",
                                    purpleHelm = "121003040000000000";

    /// Each of the orders is given to the server, as in "give 511001 5".
    void startWith(List<std::string> orders) {
        for (const char* order : {"set profile.level 40", "set heroes.10101.level 30", "give 1 500000"})
            orders.insert(0, order);
        prepare(orders);
    }

    void openBag(std::string_view tab) {
        ScreenLinks::Bag.Open(ShowWindowParam::eMask);
        rest();
        tap(tab);
    }
    void openEquipment() {
        ScreenLinks::Enhance.Open(ShowWindowParam::eMask);
        rest();
    }
    void dress(int slot) {
        UIBackpackSetting::OpenForHero(player.GetHeroByID(aldric), slot);
        rest();
    }

    /// The cells of the top window's list, from the top left.
    List<Ref<ItemSlot>> cells() {
        return windows.LastWindow()->object().findDescendant("WrapContent")->allBelow<ItemSlot>();
    }
    List<std::string> listedIDs() {
        List<std::string> ids;
        for (const Ref<ItemSlot>& cell : cells()) ids.add(cell->ItemID);
        return ids;
    }
    void tapCell(int index) {
        const Vec2 middle = cells()[index]->object().get<Widget>()->screenCenter();
        tap(concat(truncateToInt(middle.x), " ", truncateToInt(640 - middle.y)));
    }
    void tapItem(const std::string& id) { tapCell(listedIDs().indexOf(id)); }
    int owned(const std::string& id) { return player.GetItemAmountByID(id); }
};

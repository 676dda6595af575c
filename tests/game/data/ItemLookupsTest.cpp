/*
 * Checks the indexes that CommonData builds from the item, level and hero tables, and the lookups
 * that read them. Methods whose names start with Make build an index from the current tables, so
 * they have to run after the tables are set and again after a table or switch changes. The Get
 * methods then answer from those lists. Other tests read rows directly: attributes, rewards and
 * the currency names within a text.
 */
#include "game/data/SplitInfo.h"
#include "game/model/items/Item.h"
#include "tests/support/GameTest.h"

namespace {

class ItemLookups : public GameTest {};

TEST_F(ItemLookups, SortTheItemsIntoListsHoweverOftenItIsDone) {
    // Equipment above this level is left out, so item 30 with level 30 is missing from the results
    // below.
    setSetting("MaxLevel", "20");
    setTable(data.mItemTable, R"(
        ID, Item_Type, Item_SubType, Item_ExtentionValue, EquipType, Item_ItemLevel, Item_EnchanceExp, Item_Combinematerial1, Item_Combinematerial2
        9,  5,         2,            0,                   0,         0,              10,               7,                     0
        8,  5,         2,            0,                   0,         5,              10,               0,                     0
        1,  1,         0,            0,                   0,         0,              50,               7,                     6
        2,  13,        0,            0,                   0,         0,              10,               7,                     0
        3,  7,         0,            10101,               0,         0,              0,                0,                     0
        4,  7,         0,            10101,               0,         0,              0,                0,                     0
        30, 8,         0,            0,                   2,         30,             0,                0,                     0
        10, 8,         0,            0,                   2,         10,             0,                0,                     0
        20, 8,         0,            0,                   2,         20,             0,                0,                     0
        40, 8,         0,            0,                   3,         0,              0,                0,                     0)");
    data.MakeItemAssociation();
    // The second run must rebuild the lists rather than append to them; otherwise the IDs below
    // would appear twice.
    data.MakeItemAssociation();
    // Ordered by ID, not by row: 9 stands before 8 in the table.
    EXPECT_THAT(data.m_StaminaItemList, ElementsAre(8, 9));
    // Item 9 also names material 7, but its type 5 keeps it out.
    EXPECT_THAT(data.GetCombineEquipment(7), ElementsAre(1, 2));
    EXPECT_THAT(data.GetCombineEquipment(6), ElementsAre(1));
    // Items 3 and 4 both belong to hero 10101, and the first one is kept.
    EXPECT_EQ(data.GetHeroItem.at(10101), 3);
    EXPECT_THAT(data.EquipIDList, ElementsAre(10, 20, 40));
    // The base item is the one with the lowest level for the part. GetHeroPartItem takes the
    // highest that the given level allows: 20 for level 25, none for level 5. A part without items
    // gives 0.
    EXPECT_THAT((List<int>{data.GetHeroBasePartItem(2), data.GetHeroPartItem(2, 25), data.GetHeroPartItem(2, 5),
                           data.GetHeroPartItem(3, 5), data.GetHeroBasePartItem(4)}),
                ElementsAre(10, 20, 0, 40, 0));

    std::string groups;
    for (const CommonData::ItemExpInfo& group : data.m_ItemExpInfo) {
        groups += concat(" ", group.m_iExp, ":");
        for (const CommonData::ExpItem& item : group.m_ItemList) groups += item.m_Item->ID;
    }
    // Groups run from the largest experience to the smallest, with their items by ID. Items that
    // give no experience are in no group.
    EXPECT_EQ(groups, " 50:1 10:289");
}

TEST_F(ItemLookups, ReadMaterialsFromEveryColumnThatTheTableHas) {
    setTable(data.mItemTable, "ID,Item_Type,Item_EnchanceExp,Item_Combinematerial1,Item_Combinematerial2\n1,1,0,7,6");
    // With this off, the table is taken to have its full set of columns; the second material
    // column must be found all the same.
    data.mItemTable.MayLackColumns = false;
    data.MakeItemAssociation();
    EXPECT_THAT(data.GetCombineEquipment(6), ElementsAre(1));
}

TEST_F(ItemLookups, FillUpTheDropPlacesWithOpenLevels) {
    // Places named by the item come first, and levels that drop it fill the list up to three. Item
    // 2 names 5 and 100101, so only 110101 is added and 100101 is not repeated; item 3 keeps all
    // four of its own.
    setTable(data.mItemTable, "ID,Item_DropInfo\n1,0\n2,5:100101\n3,5:6:7:8\n4,\"\"");
    setTable(data.mLevelGroupTable, "ID,Type\n1001,10\n1101,11\n2001,20");
    // Three levels do not qualify at first: 200101 by its group's type 20, 100105 by its negative
    // time and 100106 because switch 30001 is off. An empty version counts as no switch.
    setTable(data.mLevelTable, "ID,LevelTime,Version\n200101,0,0\n100105,-2,0\n100106,0,30001\n100101,0,\"\"\n110101,0,"
                               "0\n100102,0,0\n100103,0,0");
    setTable(data.mLevelDrop, "ID,BOSSDropID\n200101,1\n100105,1\n100106,1\n100101,1\n110101,1\n100102,1\n100103,1");
    // Item 1 stands twice in the same drop, yet its levels are listed once.
    setTable(data.mDropTable, "ID,Drop_ItemID\n1,1\n1,1\n1,2\n1,3");
    data.MakeDropPlace();
    EXPECT_THAT(data.GetDropPlaceByItem(1), ElementsAre(100101, 110101, 100102));
    EXPECT_THAT(data.GetDropPlaceByItem(2), ElementsAre(5, 100101, 110101));
    EXPECT_THAT(data.GetDropPlaceByItem(3), ElementsAre(5, 6, 7, 8));
    EXPECT_THAT(data.GetDropPlaceByItem(4), IsEmpty());

    setSwitch(30001);
    data.MakeDropPlace();
    // Level 100106 precedes the other open levels in the table, so it now leads the list.
    EXPECT_EQ(data.GetDropPlaceByItem(1).front(), 100106);
}

TEST_F(ItemLookups, GiveAttributesAndRewards) {
    setTable(data.mEquipmentTable, "ID,Level,ItemAttrHP,ItemAttrAD,ItemAttrMP,ItemDataVITSTR\n1,2,500,-5,7,3");
    using enum ItemAttribute;
    // The negative AD is dropped. Column names do not always match the attribute: ItemAttrMP
    // yields AP_Penetrate and ItemDataVITSTR yields Vit.
    EXPECT_EQ(data.GetItemAttr(1, 2), (AttributeMap{{Vit, 3}, {AP_Penetrate, 7}, {HP, 500}}));

    // RewardID is not unique: its rows together form the reward, in table order.
    setTable(data.mRewardTable, "RewardID,ID,Count\n1,511001,3\n1,111001,1");
    const List<Ref<Item>> rewards = data.GetRewardList(1);
    ASSERT_EQ(rewards.size(), 2);
    EXPECT_EQ(std::pair(rewards[0]->ID, rewards[0]->Amount), std::pair(std::string("511001"), 3));
}

TEST_F(ItemLookups, KnowWhichBaseHeroesCanWearAnItem) {
    setTable(data.mHeroTable, "ID,HeroDataMainID\n1,1\n2,1");
    // Item 501 is named three times for hero 1, across slots and ranks, and again in the parts
    // table, yet that hero is listed once. Hero 3 has equipment but no hero row and adds nobody.
    setTable(data.mHeroEquipmentTable,
             "ID,Rank,HeroEQItemID_1,HeroEQItemID_6\n1,1,501,501\n1,2,0,501\n2,1,501,0\n3,1,501,0");
    setTable(data.mHeroPartsTable, "ID,A,B\n1,501,601\n2,602,0");
    data.MakeHeroCanUse();
    EXPECT_THAT(data.GetCanUseHero(501), ElementsAre(101, 102));
    EXPECT_THAT(data.GetCanUseHero(601), ElementsAre(101));
    // Parts row 2 adds nobody, as no hero row has 2 as its HeroDataMainID.
    EXPECT_THAT(data.GetCanUseHero(602), IsEmpty());
}

TEST_F(ItemLookups, FindCurrenciesAndLineBreaksInAText) {
    setTable(data.mItemTable,
             "ID,Item_Type,Item_Name,Item_Icon\n1,0,GuildCoin,guild\n2,0,Coin,coin\n3,5,Potion,potion");
    setTexts({{"GuildCoin", "公会金币"}, {"Coin", "金币"}});
    Dictionary<int, SplitInfo> pieces;
    // Positions count UTF-16 units, so the emoji takes 0 and 1 and the first break is at 2. The
    // longer GuildCoin name at 13 is one piece, although the Coin name is contained in it. Potion
    // has another item type and is not marked.
    data.GetSplitDict("😀\n金币 Potion 公会金币\n金币", pieces);
    std::string found;
    for (const auto& [position, piece] : pieces)
        found += concat(position, "+", piece.m_iLength, piece.m_bChangeLine ? "break" : piece.m_sSpriteName, " ");
    EXPECT_EQ(found, "2+1break 3+2coin 13+4guild 17+1break 18+2coin ");
}

} // namespace

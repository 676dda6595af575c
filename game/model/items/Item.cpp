#include "game/model/items/Item.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/foundation/time/GUtTime.h"
#include "game/model/player/Player.h"
#include "game/net/CJsonValue.h"
#include "game/rules/ItemId.h"

DESCRIBE(Item, ID, Amount, deleteTime, deleteTimeList, belongHero, ("private"), tableID, iRank, iBonus, ItemEXP,
         enchanting1, enchanting2, enchanting3, iLock, enchantingSkill, enchantingSkillPower, Type, Item_SubType,
         ExtentionValue, TitleName, Name, EffectInfo, Descript, Icon, UseLevel, MaxAmount, Price, Price_Combine,
         MeltingMoney, tableDeleteTime, iNewEquipType, Part, PartType, item_RankUpItemID, item_RankUpItemAmount,
         item_RankUpEnchance, item_AfterRankUpItemID, item_RankUpCoinAmount, DropItemID, DropPlace, CombineMaterial,
         SuitGroupID, SuitName, SuitGroupMember, SuitGroupGoldMember, SuitGroupGoldMemberNoRank, SuitSkillList,
         SuitGoldMemberAll, SuitGoldSkill, SuitGoldPower, SuitMaxMember, SuitMemberCount, MinAttr, MaxAttr, Rank_,
         BigIcon_, SortIDForEquiping_, EnchanceAddExp_)

namespace {

constexpr int suitSize = 6;
/// Items of this sub-type drop where the item of their "Item_ExtentionValue" does.
constexpr int dropsAsAnotherItem = -3;

/// The tables mark "no price" with -1.
int PriceIn(const TableRow& row, std::string_view label) {
    const int price = row.Get(label, 0);
    return price == -1 ? 0 : price;
}

DateTime ExpiryOf(const Value& unixSeconds) {
    constexpr std::int64_t lastReadable = 250'000'000'000; // within the year 9999 in every time zone
    return GLib::GUtTime::UnixTimeToDateTime(
        std::clamp<std::int64_t>(CJsonValue::Cast<std::int64_t>(unixSeconds), 0, lastReadable));
}

} // namespace

Item::Item(std::string id, int amount) : ID(std::move(id)), Amount(amount) { Init_(); }

Item::Item(const ValueMap& dict)
    : ID(dict.valueOr("itemID").text()), Amount(CJsonValue::Cast<int>(dict.valueOr("amount"))) {
    if (ID.empty()) logError("An item has no \"itemID\": ", toJson(dict));
    if (const Value* time = dict.find("deleteTime")) deleteTime = ExpiryOf(*time);
    if (const Value* times = dict.find("deleteTimeList"))
        for (const Value& time : CJsonValue::GetList(*times)) deleteTimeList.add(ExpiryOf(time));
    Init_();
}

void Item::Init_() {
    ReadId();
    const TableRow row = TheTables().mItemTable.Row(tableID);
    ReadRow(row);
    ReadRankAndPrices(row);
    ReadSources(row);
    SuitGroupID = row ? TheTables().mEquipTypeTable.GetValue(tableID, "SuitGroup", 0) : 0;
    GetSuitGroupsInit();
    MinAttr.clear();
    MaxAttr.clear();
}

void Item::RefreshItem() {
    // The slot lets go of its item when the id changes, and that may be this one.
    const Ref<Item> keptAlive(this);
    Init_();
    if (!belongHero) return;
    if (const Ref<Hero> wearer = ThePlayer().GetHeroByID(belongHero->m_iHeroID))
        wearer->m_listParts[PartType]->SetID(ID);
}

ItemId Item::IdFields() const {
    return {tableID, iRank, iBonus, ItemEXP, Enchantings(), iLock, ID.substr(std::min(ID.size(), ItemId::fullLength))};
}

void Item::ReadId() {
    ItemId fields = IdFields();
    fields.Read(ID);
    CommonData& tables = TheTables();
    if (tables.IsLoadVersionTable() && !tables.IsVersionEnable(VersionControl::Enchanting)) fields.enchantings = {};

    tableID = fields.tableID;
    iRank = fields.rank;
    iBonus = fields.enhanceLevel;
    ItemEXP = fields.enhanceExp;
    enchanting1 = fields.enchantings[0];
    enchanting2 = fields.enchantings[1];
    enchanting3 = fields.enchantings[2];
    iLock = fields.lock;
    SetEnchanting4();
}

void Item::ReadRow(const TableRow& row) {
    const auto text = [&](const char* label) { return row ? Translations::text(row.Get(label, "")) : std::string(); };
    Type = row.Get("Item_Type", ItemType::None);
    Item_SubType = row.Get("Item_SubType", 0);
    ExtentionValue = row.Get("Item_ExtentionValue", 0);
    Name = text("Item_Name");
    EffectInfo = text("Item_EffectInfo");
    Descript = text("Item_Description");
    Icon = row.Get("Item_Icon", "");
    BigIcon_ = row.Get("Item_bigIcon", "");
    UseLevel = row.Get("Item_ItemLevel", 0);
    MaxAmount = row.Get("Item_StackCountLimit", 0);
    EnchanceAddExp_ = row.Get("Item_EnchanceExp", 0);
    tableDeleteTime = row.Get("Item_DeleteTime", 0);

    iNewEquipType = row.Get("EquipType", 0);
    Part = PartOf(iNewEquipType);
    PartType = PartSlotOf(iNewEquipType);

    item_RankUpItemID = row.Get("Item_RankUpItemID", 0);
    const TableRow rankUp = item_RankUpItemID != 0 ? row : TableRow();
    item_RankUpItemAmount = rankUp.Get("Item_RankUpItemAmount", 0);
    item_AfterRankUpItemID = rankUp.Get("Item_AfterRankUpItemID", 0);
    item_RankUpCoinAmount = rankUp.Get("Item_RankUpCoinAmount", 0);
}

void Item::ReadRankAndPrices(const TableRow& row) {
    if (!row) {
        Rank_.clear();
    } else if (Type == ItemType::NewEquip) {
        iRank = std::max(iRank, 1);
        SetQuality(concat(iRank));
    } else {
        iRank = row.Get("Item_Rank", 1);
        SetQuality(row.Get("Item_Rank", "1_1"));
    }
    Price = PriceIn(row, "Item_SellPrice") * (iNewEquipType >= 1 ? iRank : 1);
    Price_Combine = PriceIn(row, "Item_CombinePrice");
    MeltingMoney = row.Get("Item_MeltingMoney", 0);
}

void Item::ReadSources(const TableRow& row) {
    DropItemID = !row ? 0 : Item_SubType == dropsAsAnotherItem ? ExtentionValue : tableID;
    DropPlace = TheTables().GetDrop.valueOr(DropItemID);

    CombineMaterial.clear();
    for (int n = 1; const int material = row.GetOptional(concat("Item_Combinematerial", n), 0); ++n)
        CombineMaterial.tryAdd(material, row.Get(concat("Item_MaterialCount", n), 0));
}

void Item::GetSuitGroupsInit() {
    const TableRow suit = SuitGroupID != 0 ? TheTables().mSuitGroupTable.Row(SuitGroupID) : TableRow();
    SuitName = suit.Get("SuitGroupName", "");
    SuitGoldSkill = suit.Get("SuitEffectGold", 0);
    SuitGoldPower = suit.Get("SuitPowerGold", 0);
    SuitGroupMember = SuitGroupGoldMember = SuitGroupGoldMemberNoRank = SuitSkillList = SuitGoldMemberAll = {};
    SuitMaxMember = 0;
    if (SuitGroupID == 0) return;

    for (int n = 1; n <= suitSize; ++n) {
        const int goldMember = suit.Get(concat("SuitMemberGold", n), 0);
        SuitGroupMember.add(GetItemIDWithRank(suit.Get(concat("SuitMember", n), 0)));
        SuitGroupGoldMember.add(GetItemIDWithRank(goldMember));
        SuitGroupGoldMemberNoRank.add(goldMember);
        if (goldMember > 0) SuitGoldMemberAll.add(goldMember);
        if (SuitSkillList.add(suit.Get(concat("SuitEffect", n), 0)) != 0) SuitMaxMember = n;
    }
}

std::string Item::GetItemIDByAttr() const { return IdFields().ToText(); }

std::string Item::GetItemOnlyRank() const {
    return ID.size() < ItemId::fullLength ? "" : ID.substr(0, ItemId::rankedLength) + "0000000000";
}

std::string Item::GetItemRankUpItemID() const {
    if (ID.size() < ItemId::fullLength) return {};
    // The id counts, not the fields: a screen may have set another enhance level for a preview.
    ItemId next = Item(ID).IdFields();
    next.tableID = item_AfterRankUpItemID;
    ++next.rank;
    return next.ToText();
}

int Item::GetItemIDWithRank(int itemID) {
    const int rank = TheTables().mItemTable.GetValue(itemID, "Item_Rank", 0);
    return parseInt(formatText("{0}{1:D2}", itemID, rank)).value_or(0);
}

void Item::SetQuality(std::string quality) { Rank_ = quality.size() == 1 ? quality + "_1" : std::move(quality); }

int Item::CompareTo(const Item& other) const {
    return iRank != other.iRank ? other.iRank - iRank : other.UseLevel - UseLevel;
}

void Item::ToChip(int& id, int& amount) const {
    const TableRow card = Type == ItemType::HeroCard ? TheTables().mItemTable.Row(tableID) : TableRow();
    id = card.Get("Item_Combinematerial1", 0);
    amount = card.Get("Item_MaterialCount1", 0);
}

int Item::EquipRank() const {
    int stages = 0;
    for (const int useLevel : TheTables().mEquipAttrTable.GetIDList()) stages += useLevel <= UseLevel;
    return stages + 100 * iRank;
}

int Item::GetEquipStage() const {
    int stage = 1;
    for (const int useLevel : TheTables().mEquipAttrTable.GetIDList())
        if (useLevel <= UseLevel) stage = std::max(stage, useLevel);
    return stage;
}

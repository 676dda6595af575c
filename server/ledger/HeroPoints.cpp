#include "server/HeroPoints.h"

#include "game/data/DataTypes.h"
#include "game/rules/CalculateAttr.h"
#include "game/rules/ItemId.h"
#include "server/Tables.h"

namespace server {

namespace {

/// How the tables of items know an attribute.
struct ItemPoints {
    std::string_view code;
    ItemAttribute attribute;
    const char* column;

    static const ItemPoints& Of(std::string_view code) {
        using enum ItemAttribute;
        static constexpr ItemPoints all[] = {{"STR", Str, "ItemDataGrowSTR"}, {"DEX", Dex, "ItemDataGrowDEX"},
                                             {"INT", Int, "ItemDataGrowINT"}, {"VIT", Vit, "ItemDataVITSTR"},
                                             {"HP", HP, "ItemAttrHP"},        {"AD", AD, "ItemAttrAD"},
                                             {"AP", AP, "ItemAttrAP"},        {"AR", AR, "ItemAttrAR"},
                                             {"MR", MR, "ItemAttrMR"},        {"Cri", Crit, "ItemAttrCri"}};
        return *std::ranges::find(all, code, &ItemPoints::code);
    }

    int InHundredths(const ItemId& item, int slotLevel) const {
        int sum = std::max(tables().mEquipmentTable.GetValue(item.tableID, slotLevel, column, 0), 0);
        if (tables().mItemTable.GetValue(item.tableID, "EquipType", 0) <= 0) return sum;
        const TableRow kind = tables().mEquipTypeTable.Row(item.tableID);
        for (const int n : {1, 2})
            if (kind.Get(concat("Attr", n), ItemAttribute::None) == attribute)
                sum += kind.Get(concat("Base", item.PieceRank(), "Attr", n), 0) +
                       kind.Get(concat("Rank", item.PieceRank(), "Attr", n), 0) * item.enhanceLevel;
        for (const int id : item.enchantings)
            if (id != 0)
                sum +=
                    std::max(tables().mEnchantingTable.GetValue(id, concat("Attr", static_cast<int>(attribute)), 0), 0);
        return sum;
    }
};

/// The items of the rank-up slots that are filled.
int pointsOfSlots(const Value& hero, const ItemPoints& points) {
    const TableRow items = tables().mHeroEquipmentTable.Row(valueAs<int>(hero["heroID"]), valueAs<int>(hero["rank"]));
    const ValueList& filled = hero["equipment"].list();
    int sum = 0;
    for (int slot = 0; slot < filled.size(); ++slot)
        if (filled[slot].flag())
            sum += points.InHundredths({.tableID = items.Get(concat("HeroEQItemID_", slot + 1), 0)}, 0);
    return sum / 100;
}

int hundredthsOfPieces(const Value& hero, const ItemPoints& points) {
    const ValueList &pieces = hero["parts"].list(), &levels = hero["partsLevel"].list();
    int sum = 0;
    for (int slot = 0; slot < pieces.size(); ++slot)
        if (const ItemId piece = ItemId::Of(pieces[slot].text()); piece.tableID != 0)
            sum += points.InHundredths(piece, valueAs<int>(levels[slot]));
    return sum;
}

int mainPoints(const Value& hero, std::string_view code) {
    constexpr int rankOfSkins = 1;
    const ItemPoints& points = ItemPoints::Of(code);
    int sum = grownPoints(hero, code) + pointsOfSlots(hero, points) + hundredthsOfPieces(hero, points) / 100;
    for (const Value& skin : hero["skinstate"].list())
        sum += tables().mHeroAttributeTable.GetValue(valueAs<int>(skin), rankOfSkins, concat("HeroDataDef", code), 0);
    for (const Value& wing : hero["hadwings"].list())
        sum += tables().mHeroWingAttribute.GetValue(valueAs<int>(wing), concat("HeroData", code), 0);
    return sum;
}

} // namespace

int grownPoints(const Value& hero, std::string_view code) {
    const int id = valueAs<int>(hero["heroID"]);
    const float perLevel =
        tables().mHeroStarGrowTable.GetValue(id, valueAs<int>(hero["star"]), concat("HeroDataGrow", code), 0.f);
    return tables().mHeroAttributeTable.GetValue(id, valueAs<int>(hero["rank"]), concat("HeroDataDef", code), 0) +
           roundHalfAway(perLevel * valueAs<int>(hero["level"]));
}

float ownPoints(const Value& hero, std::string_view code) {
    const int STR = mainPoints(hero, "STR"), AGI = mainPoints(hero, "DEX"), INT = mainPoints(hero, "INT"),
              VIT = mainPoints(hero, "VIT");
    const int base = tables().mHeroAttributeTable.GetValue(valueAs<int>(hero["heroID"]), valueAs<int>(hero["rank"]),
                                                           concat("HeroAttr", code), 0);
    const auto withMain = [&]() -> int {
        if (code == "HP") return CalculateAttr::CalculateHP(base, EMainAttr::None, STR, VIT, AGI, INT);
        if (code == "AD") return CalculateAttr::CalculateAD(base, EMainAttr::None, STR, INT, AGI, VIT);
        if (code == "AP") return CalculateAttr::CalculateAP(base, EMainAttr::None, STR, INT, AGI, VIT);
        if (code == "AR") return truncateToInt(CalculateAttr::CalculateAR(base, STR, INT, VIT, AGI));
        if (code == "MR") return truncateToInt(CalculateAttr::CalculateMR(base, INT, STR, AGI));
        return CalculateAttr::CalculateCRI(base, INT, AGI);
    };
    const ItemPoints& points = ItemPoints::Of(code);
    return withMain() + pointsOfSlots(hero, points) + hundredthsOfPieces(hero, points) / 100.f;
}

} // namespace server

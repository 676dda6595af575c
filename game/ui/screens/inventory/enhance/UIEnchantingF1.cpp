#include "game/ui/screens/inventory/enhance/UIEnchantingF1.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/Enhancing.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIEnchantingF1, leftLabel, rightLabel)

namespace {

List<std::string> attributeRanges(const List<int>& enchantments) {
    List<std::string> lines;
    for (const ItemAttribute attribute : everyAttribute) {
        List<int> values;
        for (const int id : enchantments) {
            const int hundredths =
                TheTables().mEnchantingTable.GetValue(id, concat("Attr", static_cast<int>(attribute)), 0);
            if (const int points = roundHalfToEven(static_cast<float>(hundredths) * 0.01f)) values.add(points);
        }
        if (values.empty()) continue;
        const auto [least, most] = std::ranges::minmax(values);
        lines.add(concat(CommonData::ItemAttrToString(attribute), "  ", least, " ~ ", most));
    }
    return lines;
}

List<std::string> reachableSkills(const List<int>& enchantments) {
    CommonData& tables = TheTables();
    List<int> groups;
    for (const int id : enchantments) groups.add(tables.mEnchantingTable.GetValue(id, "GroupID", 0));

    Dictionary<int, std::string> tips;
    for (const int key : tables.mEnchantingSkillTable.GetIDList()) {
        if (!SkillKeyAccepts(key, groups)) continue;
        for (const TableRow& row : tables.mEnchantingSkillTable.GetDataList(key))
            tips.tryAdd(row.Get("SkillID", 0), ItemLooks::SkillTip(row.Get("SkillID", 0)));
    }
    return tips.values();
}

} // namespace

void UIEnchantingF1::Init(int partNum, const Item& itemNow) {
    const List<int> enchantments = EnchantmentsFor(TheTables(), partNum, itemNow.iRank);
    leftLabel->setText(join(attributeRanges(enchantments), "\n"));
    rightLabel->setText(join(reachableSkills(enchantments), "\n\n"));
}

#include "game/ui/screens/inventory/ItemLooks.h"

#include "engine/render/Texture.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"

Ref<Texture> ItemLooks::IconOf(const Item& item) { return ReadAssetFile::Load<Texture>("Texture/Icon/" + item.Icon); }

std::string ItemLooks::FrameOf(const Item& item) { return "iconframe_" + item.Quality(); }

std::string ItemLooks::Points(int hundredths) { return AttributeNumberText(static_cast<float>(hundredths) / 100); }

std::string ItemLooks::Gain(int hundredths) { return concat("(+", Points(hundredths), ")"); }

List<std::string> ItemLooks::BonusLines(const AttributeMap& attributes) {
    List<std::string> lines;
    for (const auto& [attribute, value] : attributes)
        if (value > 0) lines.add(concat("[FFE300]", CommonData::ItemAttrToString(attribute), "[-] ", Points(value)));
    return lines;
}

List<ItemLooks::AttributeLine> ItemLooks::AttributesOf(const Item& item, int enhanceLevel) {
    Item preview(item.ID);
    preview.SetEnchance(0);
    const AttributeMap plain = preview.GetAttrOnlyEquiping(0);
    preview.SetEnchance(enhanceLevel);

    List<AttributeLine> lines;
    for (const auto& [attribute, value] : preview.GetAttrOnlyEquiping(0)) {
        const int base = plain.valueOr(attribute);
        if (value > 0) lines.add({CommonData::ItemAttrToString(attribute), base, value - base});
    }
    return lines;
}

List<std::string> ItemLooks::EnchantmentsOf(const Item& piece) {
    List<std::string> lines;
    if (!piece.IsHaveEnchanting()) return lines;
    for (const auto& [attribute, value] : piece.GetOnlyEnchantingAttr())
        lines.add(CommonData::ItemAttrToString(attribute) + Gain(value));
    return lines;
}

std::string ItemLooks::SkillTip(int skillID) { return TheTables().GetItemSkillTip(1, skillID, 1); }

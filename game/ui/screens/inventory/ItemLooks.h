#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/screens/inventory/WindowParts.h"

class Item;
namespace engine {
class Texture;
}

/// How the windows of the bag, the workshop and the relics picture and word an item.
namespace ItemLooks {

Ref<Texture> IconOf(const Item& item);
/// The name of its frame's sprite.
std::string FrameOf(const Item& item);

/// "2.5" for 250.
std::string Points(int hundredths);
/// "(+2.5)" for 250.
std::string Gain(int hundredths);

/// The name in yellow and the value, for each attribute above 0 of a map in hundredths.
List<std::string> BonusLines(const AttributeMap& attributes);

/// One attribute of a piece, in hundredths.
struct AttributeLine {
    std::string name;
    int base;
    int bonus; ///< what enhancing adds
};
/// Those that it would have at that enhance level, without its enchantments.
List<AttributeLine> AttributesOf(const Item& item, int enhanceLevel);
/// "Attack(+3)" for each attribute that its enchantments raise.
List<std::string> EnchantmentsOf(const Item& piece);
/// What a skill of a suit or of enchantments does.
std::string SkillTip(int skillID);

} // namespace ItemLooks

#pragma once
#include "game/worth/Attributes.h"

class GameTables;
struct ItemId;

/// A piece of equipment, a rank-up item or a rune, as far as it makes somebody stronger. Attributes are in hundredths.
struct Gear {
    /// The two attributes that a piece has by its equip type.
    struct TypeAttribute {
        ItemAttribute attribute = ItemAttribute::None;
        int base = 0;
        int perEnhanceLevel = 0;
    };
    using TypeAttributes = std::array<TypeAttribute, 2>;
    /// What three enchantings that go together give on top.
    struct EnchantingSkill {
        int skill = 0;
        int power = 0;
    };

    static Gear Of(GameTables& tables, const ItemId& id);
    static Gear Of(GameTables& tables, int tableID);

    /// Those of the piece's row of that level in the table "equipment".
    static AttributeHundredths OfLevel(GameTables& tables, int tableID, int level);
    AttributeHundredths OfEnchantings(GameTables& tables) const;
    TypeAttributes OfType(GameTables& tables) const;
    /// Adds all three, but nothing below 0.
    template<class Target> void AddAll(GameTables& tables, int level, Target& target) const;
    AttributeHundredths Sums(GameTables& tables, int level) const;
    template<class Target> void AddOfType(GameTables& tables, Target& target) const;

    EnchantingSkill SkillOfEnchantings(GameTables& tables) const;
    /// At its own enhance level, with that skill. It is the same for every hero.
    int Power(GameTables& tables) const;

    int tableID = 0;
    int rank = 1;
    int enhanceLevel = 0;
    std::array<int, 3> enchantings{};
    /// Only pieces have an equip type, and only they can be enchanted.
    bool isPiece = false;
};

/// The suits that a hero wears, by the table ids of all worn pieces.
namespace Suits {

/// For each suit, its cells other than 0 of the columns `columnStem` 1 to the number of pieces.
List<int> ReachedCells(GameTables& tables, const List<int>& worn, std::string_view columnStem);
/// The power of each complete gold suit, by suit.
Dictionary<int, int> GoldSuits(GameTables& tables, const List<int>& worn);
int Power(GameTables& tables, const List<int>& worn);

} // namespace Suits

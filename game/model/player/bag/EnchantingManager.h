#pragma once
#include "game/foundation/Completion.h"

class Hero;

/// Enchanting a piece takes two steps: the server rolls new enchantments, and the player takes them or keeps the old.
/// The screen does the rest: it pays for the roll, gives the piece its new id, and clears the two fields.
///
/// `hero` wears the piece in the part slot `index`, or is none for a piece in the bag. While the feature is switched
/// off, both steps only call `done`.
class EnchantingManager : public Record {
public:
    /// A roll that fails leaves both fields as they were.
    void UseEnchanting(const std::string& itemID, const Ref<Hero>& hero, int index, const Completion& done);
    void ConfirmEnchanting(const std::string& itemID, const Ref<Hero>& hero, const std::string& index,
                           const Completion& done);

    std::string enchantingString; ///< the id that the last roll would give the piece; empty for none
    bool isEnchanting = false;    ///< a roll has been asked for, and waits for the player's choice

private:
    static const Type description;
};

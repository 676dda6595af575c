#pragma once
#include "game/foundation/Completion.h"

class Item;

/// The requests by which the bag's windows spend or change an item. Each touches the bag only when the server agrees.
namespace ItemUse {

/// The sub-types of consumables that can be used from the bag.
enum SubType { experience = 1, stamina = 2 };

void RestoreStamina(const Ref<Item>& food, int amount, const Completion& done);
/// Its hero gets the wing, or the player gems when the hero has it already.
void GiveWing(const Ref<Item>& wing, const Completion& done);

// The boxes leave the bag. What was in them is credited by the reward window that shows it.

void OpenBoxes(const Ref<Item>& box, int amount, const Callback<void(const List<Ref<Item>>&)>& onDrawn,
               const Completion& done);
void PickFromBox(const Ref<Item>& box, const Item& choice, const Completion& done);

// Here `piece` is a copy that stands for one unit of the bag, or for what its `belongHero` wears.

void ToggleLock(const Ref<Item>& piece, const Completion& done);
/// Gives it the id that the server has given it, and so its unit in the bag or its wearer's slot.
void ChangePieceID(Item& piece, const std::string& newID);

} // namespace ItemUse

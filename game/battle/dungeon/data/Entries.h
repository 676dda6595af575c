#pragma once
#include "game/battle/dungeon/data/DungeonKeys.h"
#include "game/foundation/Engine.h"

/// Reads the members of one entry of a dungeon file. A member that is missing or doesn't fit raises a `Fault` that
/// names it; whoever knows the entry's place in the file catches it with `Reading` or `ForEachEntry`.
///
/// Numbers and flags may also be written as texts: 3 and "3" are the same.
namespace Entries {

/// As a model's name it stands for no model.
inline constexpr std::string_view NoModel = "Cube";

const Value& Required(const ValueMap& entry, std::string_view key);
/// Empty when the value is anything but a string.
std::string Text(const ValueMap& entry, std::string_view key);
/// The same for a member that may be left out.
std::string OptionalText(const ValueMap& entry, std::string_view key);
/// Of any value: 12 gives "12".
std::string AsText(const ValueMap& entry, std::string_view key);
std::string OptionalAsText(const ValueMap& entry, std::string_view key);
int Integer(const ValueMap& entry, std::string_view key);
/// Null is 0.
float Number(const ValueMap& entry, std::string_view key);
bool Flag(const ValueMap& entry, std::string_view key);
/// The place of the value among the names, or the value as a number.
int Choice(const ValueMap& entry, std::string_view key, const List<std::string_view>& names);
const ValueMap& Map(const ValueMap& entry, std::string_view key);
const ValueList& Items(const ValueMap& entry, std::string_view key);
/// None when it is missing or no list.
const ValueList& OptionalItems(const ValueMap& entry, std::string_view key);

/// These leave the field alone when the member is left out.
void ReadOptional(const ValueMap& entry, std::string_view key, int& field);
void ReadOptional(const ValueMap& entry, std::string_view key, float& field);
void ReadOptional(const ValueMap& entry, std::string_view key, bool& field);

/// By "Pos" and "Forward" in the world, and "Scale".
void PlaceInWorld(SceneObject& object, const ValueMap& entry);
/// By "Pos", "Rotation" and "Scale", all within its parent.
void PlaceInParent(SceneObject& object, const ValueMap& entry);

/// Runs `read`, and puts the place before the reason of its failure.
template<class F> void Reading(std::string_view place, F read) {
    try {
        read();
    } catch (const Fault& fault) {
        throw Fault(concat(place, ": ", fault.what()));
    }
}

/// Calls `read(const ValueMap&)` for each entry. One that fails is logged with its number, and the others go on.
template<class F> void ForEachEntry(const ValueList& entries, std::string_view place, F read) {
    for (int i = 0; i < entries.size(); ++i) {
        try {
            read(std::as_const(entries[i].map()));
        } catch (const Fault& fault) {
            logError(place, ", entry ", i + 1, ": ", fault.what());
        }
    }
}

} // namespace Entries

#pragma once
#include "game/foundation/Engine.h"

/// What the console and the inspector do with the run-time types that `DESCRIBE` gives: find them, turn their values
/// into text, and make values from text.
namespace Reflection {

/// With dots between namespaces: "FightingBehavior.Manager".
std::string FullName(const Type& type);
std::string ShortName(const Type& type);
/// By its full name, or by the short one within `CommandLine::UsingNames`; nullptr when there is none.
const Type* FindType(std::string_view name);
/// The first component of that type in the scenes, such as a single instance. None is ever made.
Ref<Object> FindInstance(const Type& type);
/// Without run-time state, unless `CommandLine::nonPublic` is set.
List<const Member*> VisibleMembers(const Type& type);

/// As a programmer would write it: "int", "List<Hero>".
std::string TypeName(const ValueType& type);
std::string FormatMethod(const Member& method);
/// A value on one line; with `highlight`, in colours. Given its type, an enumeration is written by name.
std::string Flatten(const Value& value, bool highlight, const ValueType* type = nullptr);

/// A member's value; stars in place of what a player has typed into a password field.
Value Read(const Member& member, Object* owner);
/// Sets a member. When the value doesn't fit, it raises a `Fault` and the member is as it was.
void Write(const Member& member, Object* owner, const Value& value);
/// "t" is `CommandLine::target`, "null" no object, and "{1,2}" or "[1, 2]" a list or a vector. Raises a `Fault` for a
/// word that can't be of that type.
Value Convert(std::string_view word, const ValueType& type);

/// Enough of an identifier to tell it from others, but not to log in with it.
std::string Masked(std::string_view secret);

} // namespace Reflection

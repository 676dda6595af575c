#pragma once
#include "game/foundation/Engine.h"

/// Turns what a described object shows of itself, the fields and properties that aren't listed as private, into data.
class AnonymousObject {
public:
    static ValueMap ToDict(Object& data);
    /// The fields of a web form. Raises a `Fault` for a property that holds nothing.
    static Dictionary<std::string, std::string> ToWWWForm(Object& data);
};

#pragma once
#include "game/foundation/Engine.h"

/// Checks that also run in a player's build. One that fails ends the running handler, like any `Fault`.
class Assert {
public:
    class FailedException : public Fault {
    public:
        using Fault::Fault;
    };

    static void Test(bool condition) {
        if (!condition) throw FailedException("Assertion failed.");
    }
    static void Test(bool condition, std::string_view message) {
        if (!condition) throw FailedException(concat("Assertion '", message, "' failed."));
    }
};

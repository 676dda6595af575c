#pragma once
#include "tests/support/BattleTest.h"

#include <cstdlib>

/// What tools/balance says in $BALANCE: the level, the team's hero ids, the seeds and more.
inline Value balanceOrder() {
    const char* told = std::getenv("BALANCE");
    if (!told) throw Fault("tools/balance starts this program.");
    return *parseJson(told);
}

/// A line that tools/balance reads.
inline void printRow(std::string_view kind, const ValueMap& row) {
    std::puts(concat(kind, " ", toJson(row)).c_str());
    std::fflush(stdout);
}

#pragma once
#include "engine/core/Core.h"

#include <chrono>

/// How many times this thread has asked for memory so far.
std::int64_t allocationCount();

/// What the process has asked for and not given back.
std::int64_t bytesInUse();

template<class F> std::int64_t allocationsDuring(F work) {
    const std::int64_t before = allocationCount();
    work();
    return allocationCount() - before;
}

/// The median time of `runs` calls.
template<class F> double millisecondsOf(F work, int runs = 21) {
    engine::List<double> times(runs);
    for (double& time : times) {
        const auto start = std::chrono::steady_clock::now();
        work();
        time = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
    std::sort(times.begin(), times.end());
    return times[runs / 2];
}

/// Prints a measured figure beside its budget. No figure fails a run, since machines differ and are shared.
void reportBudget(std::string_view what, double measured, double budget, std::string_view unit = "ms");

#include "tests/support/Measure.h"

#include <cstdio>
#include <cstdlib>

namespace {

thread_local std::int64_t allocationsSoFar = 0;

} // namespace

#if __has_feature(address_sanitizer)
extern "C" void __sanitizer_malloc_hook(const volatile void*, std::size_t) { ++allocationsSoFar; }
#else
void* operator new(std::size_t size) {
    ++allocationsSoFar;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif

std::int64_t allocationCount() { return allocationsSoFar; }

void reportBudget(std::string_view what, double measured, double budget, std::string_view unit) {
    const char* verdict = measured <= budget ? "within" : "OVER";
    std::puts(
        engine::formatText("budget: {0,-68} {1,9:0.###} of {2,6} {3,-4} {4}", what, measured, budget, unit, verdict)
            .c_str());
}

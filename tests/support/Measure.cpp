/*
 * Counts heap requests per thread, reads the bytes in use, and prints figures against budgets.
 * Under the address sanitizer a malloc hook counts; otherwise the replaced `operator new` does,
 * and direct calls of malloc aren't counted.
 */
#include "tests/support/Measure.h"

#include <cstdio>
#include <cstdlib>
#include <malloc.h>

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
// Has to release with `free`, because the `operator new` above takes its memory from `malloc`.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif

std::int64_t allocationCount() { return allocationsSoFar; }

// Only there when a sanitizer has taken the heap over.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

std::int64_t bytesInUse() {
    // A weak function that nothing defines has a null address, so this picks the sanitizer's
    // figure only when there is one.
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
    const struct mallinfo2 heap = mallinfo2();
    // `uordblks` leaves out the blocks that malloc maps one by one; `hblkhd` adds them.
    return heap.uordblks + heap.hblkhd;
}

void reportBudget(std::string_view what, double measured, double budget, std::string_view unit) {
    const char* verdict = measured <= budget ? "within" : "OVER";
    std::puts(
        engine::formatText("budget: {0,-68} {1,9:0.###} of {2,6} {3,-4} {4}", what, measured, budget, unit, verdict)
            .c_str());
}

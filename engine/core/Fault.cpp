#include "engine/core/Fault.h"

#include "engine/core/Format.h"

#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

namespace engine {

StackTrace StackTrace::here() {
    StackTrace trace;
    trace.depth = backtrace(trace.frames, maxDepth);
    return trace;
}

std::string StackTrace::text() const {
    std::string lines;
    for (int i = 1; i < depth; ++i) {
        Dl_info symbol;
        if (!dladdr(frames[i], &symbol) || !symbol.dli_sname) continue;
        char* readable = abi::__cxa_demangle(symbol.dli_sname, nullptr, nullptr, nullptr);
        lines += concat(readable ? readable : symbol.dli_sname, "\n");
        std::free(readable);
    }
    return lines;
}

void failOnEmptyReference() { throw Fault("A reference that refers to nothing was used."); }

void failOnIndex(std::size_t index, std::size_t count) {
    throw Fault(concat("Index ", static_cast<std::ptrdiff_t>(index), " is outside a list of ", count, "."));
}

void failOnMissingKey() { throw Fault("The key is not in the dictionary."); }

} // namespace engine

// The entry of libFuzzer; tools/fuzz builds and runs it.
#include "tests/fuzz/Parsers.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    static const auto parser = fuzz::parsers.at(std::getenv("DAWNBRAND_PARSER"));
    parser({bytes, size});
    return 0;
}

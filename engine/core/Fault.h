#pragma once
#include <cstddef>
#include <stdexcept>
#include <string>

namespace engine {

/// The calls that led to a point in the program. Cheap to take; the text is made on demand.
class StackTrace {
public:
    static StackTrace here();

    /// One function a line, innermost first.
    std::string text() const;

private:
    static constexpr int maxDepth = 24;
    void* frames[maxDepth] = {};
    int depth = 0;
};

/// A mistake of the calling code, such as following an empty reference or reading past a list's end.
/// It ends the running handler or routine, is logged with its stack, and the game goes on.
class Fault : public std::logic_error {
public:
    explicit Fault(const std::string& message) : std::logic_error(message), stack(StackTrace::here()) {}

    StackTrace stack;
};

[[noreturn]] void failOnEmptyReference();
[[noreturn]] void failOnIndex(std::size_t index, std::size_t count);
[[noreturn]] void failOnMissingKey();

} // namespace engine

#pragma once
#include "engine/core/Fault.h"

#include <optional>
#include <string>

namespace engine {

/// Why reading a file, a reply or a text went wrong, in words for the log.
struct Failure {
    std::string reason;
};

/// A value, or the reason why there is none.
template<class T = void> class [[nodiscard]] Result {
public:
    Result(T made) : value(std::move(made)) {}
    Result(Failure failure) : why(std::move(failure.reason)) {}

    explicit operator bool() const noexcept { return value.has_value(); }
    /// Raises a `Fault` with the reason when there is no value.
    T& operator*() {
        if (!value) throw Fault(why);
        return *value;
    }
    const T& operator*() const { return *const_cast<Result&>(*this); }
    T* operator->() { return &**this; }
    const T* operator->() const { return &**this; }
    const std::string& error() const noexcept { return why; }

private:
    std::optional<T> value;
    std::string why;
};

/// Success, or the reason for a failure.
template<> class [[nodiscard]] Result<void> {
public:
    Result() = default;
    Result(Failure failure) : failed(true), why(std::move(failure.reason)) {}

    explicit operator bool() const noexcept { return !failed; }
    const std::string& error() const noexcept { return why; }

private:
    bool failed = false;
    std::string why;
};

} // namespace engine

#pragma once
#include "engine/core/Clocks.h"
#include "engine/core/Routine.h"

#include <future>

namespace engine {

/// Work on another thread that a routine can `co_await`. The work must touch plain data only: no `Ref`, no log.
/// While the clocks are driven by hand it takes no frames, however long it runs.
template<class T> class BackgroundJob final : public Pending {
public:
    template<std::invocable F>
    explicit BackgroundJob(F work) : result(std::async(std::launch::async, std::move(work))) {}

    bool isDone() const override {
        if (!result.valid()) return true;
        if (Clocks::isDrivenByHand()) result.wait();
        return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    /// Once only.
    T take() { return result.get(); }

private:
    std::future<T> result;
};

template<std::invocable F> auto inBackground(F work) {
    return make<BackgroundJob<std::invoke_result_t<F>>>(std::move(work));
}

} // namespace engine

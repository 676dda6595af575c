#pragma once
#include "tests/support/Measure.h"
#include "tests/support/WindowTest.h"

/// Lets a fixture with windows hold them to their budgets.
template<class Base> class WithWindowBudgets : public Base {
protected:
    /// Times the opening alone, and then a frame with nothing to do. The window stays open until the next call.
    template<class F> void measureWindow(std::string_view name, F open) {
        List<double> times;
        for (int run = 0; run < 11; ++run) {
            this->closeAllWindows();
            this->rest();
            times.add(millisecondsOf(open, 1));
        }
        EXPECT_TRUE(this->windows.LastWindow()) << name;
        std::ranges::sort(times);
        this->rest();
        reportBudget(concat(name, " opens"), times[times.size() / 2], 5);
        reportBudget(concat(name, ", an idle frame"), millisecondsOf([this] { this->frame(); }, 101), 0.2);
    }
    void measureWindow(std::string_view path) {
        measureWindow(fileNameOf(path), [&] { this->windows.ShowWindow(path, ShowWindowParam::eMask); });
    }
};

#pragma once
#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/Pointers.h"
#include "game/ui/framework/CUIManager.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ServerTest.h"

/// Sizes the screen and loads the texts, for `WithWindows`.
void prepareWindowTest();

/// What a test does with windows: it acts as the player's finger would, and reads what the player sees. `Base` is
/// `ServerTest` or a fixture derived from it.
///
/// A name is that of an active object or the end of its path ("UIShop/BuyButton"); of several, the last counts.
template<class Base> class WithWindows : public Base {
protected:
    WithWindows() { prepareWindowTest(); }

    /// Opens a window and waits until it can be used.
    template<class T> Ref<T> open(ShowWindowParam param = ShowWindowParam::eMask) {
        const Ref<T> window = windows.ShowWindow<T>(param);
        rest();
        return window;
    }
    /// Waits until the server has answered, the windows have opened or closed, and a tap is no longer a hurried one.
    void rest() {
        this->settle();
        this->runFor(std::max<float>(CUIWindow::tweenSeconds, Pointers::hurrySeconds) + 5 * this->frameSeconds);
    }

    // Each of these is followed by a rest. Use `play` for steps that follow one another faster.

    void tap(std::string_view name) { act(concat("tap ", name)); }
    /// Taps the field, and types at its end.
    void type(std::string_view field, std::string_view text) { act(concat("tap ", field, "\nkey end\ntype ", text)); }
    void back() { act("key back"); }
    /// Taps OK in the topmost message or question.
    void confirm() {
        rest();
        tap("WindowDialog/OKBtn");
    }
    /// Lets the reward dialog on top show all it has, and closes it.
    void acceptReward() {
        ASSERT_EQ(windows.LastPath(), "UILocal/Prefabs/ItemRewardDialog");
        this->runFor(2);
        back();
    }
    void backOutOfAll() {
        while (windows.getWindowCount() > 0) back();
    }
    /// At once, and without asking them.
    void closeAllWindows() {
        while (windows.LastWindow()) windows.CloseLastWindow();
    }

    CUIManager& windows = *CUIManager::Instance();

private:
    void act(const std::string& steps) {
        this->play(steps);
        rest();
    }
};

/// A screen of 960 by 640, where a unit is a pixel, with the interface, the sample tables, the English texts and a
/// practice server. Nobody is logged in.
using WindowTest = WithWindows<ServerTest>;

/// Whether an active object of that name exists.
bool isShown(std::string_view name);
/// These raise a `Fault` when none does.
Ref<SceneObject> shownObject(std::string_view name);
bool isUsable(std::string_view button);
/// The text of the label on or below it.
std::string textOf(std::string_view name);

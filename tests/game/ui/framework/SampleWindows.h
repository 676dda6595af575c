#pragma once
#include "engine/assets/Resources.h"
#include "engine/display/Display.h"
#include "tests/support/Notes.h"
#include "tests/support/WindowTest.h"

/// A `WindowTest` with the plain windows "A" to "D", which have a frame, a close button and a button "Go".
class SampleWindows : public WindowTest, public WithNotes {
protected:
    using enum ShowWindowParam;

    SampleWindows() {
        for (const char* name : {"A", "B", "C", "D"}) addWindow(name);
    }

    /// `more` goes on after the name of its component: settings, and further lines.
    void addWindow(std::string_view path, std::string_view more = {}, std::string_view type = "CUIWindow") {
        addFile(concat(path, ".tree"),
                concat(fileNameOf(path), " from=UI/Kit/Window\n  + ", type, " ", more, "\n  Go from=UI/Kit/Button\n"));
    }
    /// Opens it without waiting.
    Ref<CUIWindow> push(std::string_view path, ShowWindowParam param = eMask) {
        const Ref<SceneObject> window = windows.ShowWindow(path, param);
        return window ? window->get<CUIWindow>() : nullptr;
    }
    Ref<CUIWindow> show(std::string_view path, ShowWindowParam param = eMask) {
        const Ref<CUIWindow> window = push(path, param);
        rest();
        return window;
    }

    static int depthOf(std::string_view name) { return shownObject(name)->get<Panel>()->depth(); }
    static bool isReachable(std::string_view name) { return shownObject(name)->get<TouchArea>()->isReachable(); }
};

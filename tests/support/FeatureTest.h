#pragma once
#include "game/ui/framework/routing/ScreenLinks.h"
#include "tests/support/AccountTest.h"
#include "tests/support/Notes.h"
#include "tests/support/WindowTest.h"

/// A logged-in player with windows, for tests of what the framework hands to screens.
class FeatureTest : public WithWindows<AccountTest>, public WithNotes {
protected:
    /// An empty window takes the place of the link's template.
    void standIn(const ScreenLink& link) {
        addFile(concat(link.path, ".tree"), "StandIn from=UI/Kit/Window\n  + CUIWindow");
        Resources::unload(Resources::find<SceneObject>(link.path).get());
    }
    /// The same with another operation, which by default only notes its numbers.
    template<class... A>
    void standIn(ScreenCall<A...>& link, typename ScreenCall<A...>::Operation operation = noteNumbers<A...>) {
        standIn(static_cast<const ScreenLink&>(link));
        link.Plug(operation);
    }

    static std::string text(std::string_view key) {
        EXPECT_TRUE(Translations::has(key)) << key;
        return Translations::text(key);
    }

    template<class... A> static void noteNumbers(A... arguments) {
        const auto note = []<class T>(const T& argument) {
            if constexpr (std::same_as<T, int>) notes.add(concat(argument));
        };
        (note(arguments), ...);
    }
};

#pragma once
#include "engine/input/Input.h"

namespace engine {

/// The immediate-mode GUI of the developer tools, a thin layer over Dear ImGui. A component calls it from `drawGui`,
/// and says anew in every frame what there is:
///
///     DevGui::beginWindow("Cheats", {.area = {10, 10}});
///     if (DevGui::button("Heal")) hero->heal();
///     DevGui::endWindow();
///
/// Lengths are GUI units from the upper left corner, `scale()` pixels each. Texts may hold the tags of RichText.h.
/// Touches that begin on a window, and the keys while a text field has the focus, don't reach the game.
/// Until the first `wake`, it doesn't exist and costs nothing.
class DevGui {
public:
    struct Window {
        /// A width or height of 0 follows the content.
        Rect area;
        /// Lower lies in front.
        int depth = 0;
        Color background{0.08f, 0.08f, 0.1f, 0.9f};
        float padding = 6;
        bool takesInput = true;
    };
    struct FieldOptions {
        /// 0 takes the rest of the line, and a negative width leaves that much of it.
        float width = 0;
        /// Shown in grey while it is empty.
        std::string_view placeholder;
        int lines = 1;
        bool isSecret = false;
        /// Enter and Escape are the caller's, and don't end the editing.
        bool leavesKeys = false;
    };

    /// A tool calls it when it is made. From then on `drawGui` also runs in frames that aren't drawn.
    static void wake();
    static float scale() noexcept;
    static void setScale(float pixelsPerUnit) noexcept;
    static Vec2 screenSize();

    // The input of this frame, with what the game doesn't get

    static const List<Touch>& touches() noexcept;
    static bool wasTyped(Key key) noexcept;
    static bool wasReleased(Key key) noexcept;
    static bool isHeld(Key key) noexcept;
    /// One of its text fields has the focus.
    static bool isTyping() noexcept;

    // Windows and areas. A window may begin inside another.

    static void beginWindow(std::string_view id, const Window& window);
    /// Answers where it lies.
    static Rect endWindow();
    /// A part of a window whose content scrolls. A side of 0 takes the room that is left, a negative one leaves that
    /// much.
    static void beginScrollArea(std::string_view id, Vec2 size, bool scrollsSideways);
    static void endScrollArea();
    /// Of the innermost area. A new position counts from the next frame.
    static Vec2 scroll();
    static Vec2 scrollRange();
    static void setScroll(Vec2 position);
    /// The innermost window or area, without its scroll bars.
    static Rect viewRect();
    /// A finger has just come down in it, and on nothing that lies in front or within; with `anywhereWithin`, on a
    /// control or an inner area too.
    static bool wasViewPressed(bool anywhereWithin);
    /// The mouse wheel turns over the innermost window or area, or its scroll bar is held.
    static bool isViewScrolled();
    /// The control that is being pressed lets go without a click.
    static void cancelPress();

    // Layout

    /// Controls with one label are told apart by the ids around them.
    static void pushId(int id);
    static void popId();
    /// The next control continues the line, after that gap; or at that place in it.
    static void sameLine(float gap = 6);
    static void sameLineAt(float x);
    static void space(float height);
    static void indent(float width);
    static void separator();
    static float roomLeft();
    static float rowHeight();
    static Vec2 measure(std::string_view text);
    /// Of the last control.
    static Rect lastRect();

    // Controls. "##" in a label begins a part that only serves as its id.

    static void label(std::string_view text);
    static void wrappedLabel(std::string_view text);
    /// Outside the layout, and over what is there.
    static void labelAt(Vec2 position, std::string_view text);
    static void fill(const Rect& area, Color color);
    static bool button(std::string_view text, float width = 0);
    /// A row of a list; true when it is tapped.
    static bool row(std::string_view text, bool isSelected);
    /// These answer true when they have changed the value.
    static bool toggle(std::string_view text, bool& value);
    static bool slider(std::string_view id, float& share, float width);
    /// A text that the caller has changed replaces the one that is being edited, with the caret at its end.
    static bool textField(std::string_view id, std::string& text, const FieldOptions& options);
    /// A field over a value that lives elsewhere. It answers the new text once, when an edit has ended; with
    /// `atEveryKey`, whenever that has changed.
    static std::optional<std::string> editField(std::string_view id, const std::string& shown, float width,
                                                bool atEveryKey = false);
    /// As if it were typed into the field that has the focus. Call it before that field is drawn.
    static void typeText(std::string_view text);
    static bool lastHasFocus();
    static void focusNext();
    static void clearFocus();

    // For tests and scripts

    /// The middle, in screen pixels from the lower left corner, of what the last frame showed with that label or id; or
    /// else with a text that holds it. Of several, the last counts.
    static std::optional<Vec2> find(std::string_view text);
};

} // namespace engine

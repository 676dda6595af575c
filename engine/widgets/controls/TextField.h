#pragma once
#include "engine/widgets/controls/Control.h"

namespace engine {

class Label;
class Widget;

/// Text that the player edits with the device's keyboard. It has the focus from a tap on it until something else is
/// pressed, or Enter submits it. The sprite on its object shows its "_focused" variant meanwhile.
///
/// It edits as fields on a desktop do. Tab and Shift-Tab go through the fields that a finger could reach, in reading
/// order. Shift with a caret key, a drag, a double click or Ctrl-A select; Ctrl-C, -X and -V use the clipboard.
class TextField : public Control {
public:
    /// The one that has the keyboard, or nothing. Keys mean nothing else while there is one.
    static Ref<TextField> focused();
    /// Whether one has this frame's keys, though they may have cost it the focus already.
    static bool takesKeys();

    const std::string& text() const noexcept { return text_; }
    /// Leaves out what the player couldn't type either, and puts the caret at the end.
    void setText(std::string_view text);

    bool hasFocus() const { return focused() == this; }
    void setFocus(bool focus);

    void selectAll() { select(0, length()); }

    bool nudge(Vec2 direction) override { return direction.x != 0; }

    /// In 16-bit units; 0 for none.
    int characterLimit = 0;
    bool digitsOnly = false;
    /// Shows a dot for each character, and gives nothing to the clipboard.
    bool isSecret = false;
    /// Enter begins a new line instead of submitting.
    bool multiline = false;
    /// Raised after every change, by the player or by code.
    Event<void()> onChange;
    Event<void()> onSubmit;

    Ref<Label> label;
    /// Active while there is no text.
    Ref<SceneObject> placeholder;
    /// Blinks where the next character goes.
    Ref<Widget> caret;
    /// Lies behind what is selected.
    Ref<Widget> selection;

protected:
    void whenEnabled() override { show(); }
    void whenDisabled() override { setFocus(false); }
    void whenSelected(bool isSelected) override;
    void whenPressed(bool isDown, const Pointer& pointer) override;
    void whenDragged(const Pointer& pointer) override { select(anchorPlace_, placeUnder(pointer)); }
    void whenDoubleClicked(const Pointer& pointer) override;

private:
    static const Type description;

    void update() override;
    void followCaretKeys();
    void followShortcuts();
    void followEditingKeys();
    /// Replaces the bytes between the two places by what is allowed of `typed`.
    void edit(int from, int to, std::string_view typed);
    void replaceSelection(std::string_view typed) { edit(selectionStart(), selectionEnd(), typed); }
    /// Removes the selection, or else the character on that side of the caret.
    void erase(int direction);
    bool allows(char32_t character) const;
    /// Where the character before or after the caret begins or ends.
    int placeBesideCaret(int direction) const;
    int placeUnder(const Pointer& pointer) const;
    /// With Shift held, the selection reaches there.
    void moveCaret(int place);
    void select(int anchor, int caret);
    int selectionStart() const { return std::min(anchorPlace_, caretPlace_); }
    int selectionEnd() const { return std::max(anchorPlace_, caretPlace_); }
    int length() const { return static_cast<int>(text_.size()); }

    void show();
    void showSelection() const;
    /// In the label's space.
    Rect caretRectAt(int place) const;

    std::string text_;
    /// In bytes. What lies between the two is selected.
    int caretPlace_ = 0, anchorPlace_ = 0;
    /// Two quick clicks select a word only when both are on one place.
    Vec2 pressPosition_, pressPositionBefore_;
    double caretMovedAt_ = 0;
};

} // namespace engine

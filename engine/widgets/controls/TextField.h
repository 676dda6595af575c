#pragma once
#include "engine/widgets/controls/Control.h"

namespace engine {

class Label;
class Widget;

/// Text that the player edits with the device's keyboard. It has the focus from a tap on it until something else is
/// pressed, or Enter submits it. The sprite on its object shows its "_focused" variant meanwhile.
class TextField : public Control {
public:
    /// The one that has the keyboard, or nothing. Keys mean nothing else while there is one.
    static Ref<TextField> focused();

    const std::string& text() const noexcept { return text_; }
    /// Leaves out what the player couldn't type either, and puts the caret at the end.
    void setText(std::string_view text);

    bool hasFocus() const { return focused() == this; }
    void setFocus(bool focus);

    bool nudge(Vec2 direction) override { return direction.x != 0; }

    /// In 16-bit units; 0 for none.
    int characterLimit = 0;
    bool digitsOnly = false;
    /// Shows a dot for each character.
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

protected:
    void whenEnabled() override { show(); }
    void whenDisabled() override { setFocus(false); }
    void whenSelected(bool isSelected) override;
    void whenClicked(const Pointer& pointer) override;

private:
    static const Type description;

    void update() override;
    void followKeys();
    /// Replaces the bytes between the two places by what is allowed of `typed`.
    void edit(int from, int to, std::string_view typed);
    bool allows(char32_t character) const;
    /// Where the character before or after the caret begins or ends.
    int placeBesideCaret(int direction) const;
    void moveCaret(int place);
    void show();

    std::string text_;
    int caretPlace_ = 0; ///< in bytes
    double caretMovedAt_ = 0;
};

} // namespace engine

#include "engine/widgets/controls/TextField.h"

#include "engine/input/Input.h"
#include "engine/widgets/input/Pointers.h"
#include "engine/widgets/pictures/Sprite.h"
#include "engine/widgets/text/Label.h"

namespace engine {

DESCRIBE(TextField, characterLimit, digitsOnly, isSecret, multiline, ("text", &Self::text, &Self::setText), onChange,
         onSubmit, label, ("optional"), placeholder, caret, ("private"), text_, caretPlace_, caretMovedAt_)

namespace {

constexpr double caretBlinkSeconds = 1;
constexpr std::string_view secretDot = "•";

bool continuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

std::string dotsFor(std::string_view text) {
    std::string dots;
    for (const char byte : text)
        if (!continuesCharacter(byte)) dots += secretDot;
    return dots;
}

} // namespace

Ref<TextField> TextField::focused() {
    const Ref<TouchArea> area = Pointers::selected();
    const Ref<TextField> field = area ? area->object().get<TextField>() : nullptr;
    return field && field->isRunning() ? field : nullptr;
}

void TextField::setText(std::string_view text) { edit(0, static_cast<int>(text_.size()), text); }

void TextField::setFocus(bool focus) {
    if (focus && isRunning()) Pointers::select(touchArea());
    const Ref<TouchArea> selected = Pointers::selected();
    if (focus || !selected || &selected->object() != &object()) return;
    Pointers::select(nullptr);
    if (!isRunning()) Input::endTextEntry();
}

void TextField::whenSelected(bool isSelected) {
    if (isSelected) Input::beginTextEntry();
    else Input::endTextEntry();
    moveCaret(static_cast<int>(text_.size()));
}

void TextField::whenClicked(const Pointer& pointer) {
    if (label && !isSecret && pointer.id != Pointer::keyId)
        moveCaret(label->offsetNearest(pointer.positionIn(label->object())));
}

void TextField::update() {
    if (!hasFocus()) return;
    if (caret) caret->setEnabled(std::fmod(Clocks::real() - caretMovedAt_, caretBlinkSeconds) < caretBlinkSeconds / 2);
    if (!Input::typedText().empty()) edit(caretPlace_, caretPlace_, Input::typedText());
    followKeys();
}

void TextField::followKeys() {
    if (Input::wasTyped(Key::backspace)) edit(placeBesideCaret(-1), caretPlace_, {});
    if (Input::wasTyped(Key::forwardDelete)) edit(caretPlace_, placeBesideCaret(1), {});
    if (Input::wasTyped(Key::left)) moveCaret(placeBesideCaret(-1));
    if (Input::wasTyped(Key::right)) moveCaret(placeBesideCaret(1));
    if (Input::wasTyped(Key::home)) moveCaret(0);
    if (Input::wasTyped(Key::end)) moveCaret(static_cast<int>(text_.size()));
    if (Input::wasTyped(Key::escape)) setFocus(false);
    if (!Input::wasTyped(Key::enter)) return;
    if (multiline) return edit(caretPlace_, caretPlace_, "\n");
    setFocus(false);
    onSubmit();
}

bool TextField::allows(char32_t character) const {
    if (digitsOnly) return character >= U'0' && character <= U'9';
    return character == U'\n' ? multiline : character >= U' ' && character != 0x7F;
}

void TextField::edit(int from, int to, std::string_view typed) {
    std::string edited = text_.substr(0, from);
    const std::string tail = text_.substr(to);
    int room = characterLimit > 0 ? characterLimit - unitCount(edited) - unitCount(tail) : INT32_MAX;
    for (std::size_t position = 0; position < typed.size();) {
        const char32_t character = nextCodePoint(typed, position);
        if (allows(character) && (room -= character > 0xFFFF ? 2 : 1) >= 0) appendCodePoint(edited, character);
    }
    const int caretPlace = static_cast<int>(edited.size());
    edited += tail;
    const bool hasChanged = std::exchange(text_, edited) != edited;
    if (object().isDormant()) return;
    moveCaret(caretPlace);
    if (hasChanged) onChange();
}

int TextField::placeBesideCaret(int direction) const {
    const int size = static_cast<int>(text_.size());
    int place = caretPlace_ + direction;
    while (place > 0 && place < size && continuesCharacter(text_[place])) place += direction;
    return std::clamp(place, 0, size);
}

void TextField::moveCaret(int place) {
    caretPlace_ = std::clamp(place, 0, static_cast<int>(text_.size()));
    caretMovedAt_ = Clocks::real();
    show();
}

void TextField::show() {
    if (placeholder) placeholder->setActive(text_.empty());
    if (const Ref<Sprite> frame = object().get<Sprite>()) frame->showInstead(hasFocus() ? "_focused" : "");
    if (!label) return;
    label->setMarkup(false);
    label->setText(isSecret ? dotsFor(text_) : text_);
    if (!caret) return;
    const int shownPlace = isSecret ? static_cast<int>(dotsFor(text_.substr(0, caretPlace_)).size()) : caretPlace_;
    const Rect place = FlatPose::between(label->object(), caret->object()).bounds(label->caretAt(shownPlace));
    caret->cover(widened(place, {caret->width() / 2, 1}));
    caret->setEnabled(hasFocus());
}

} // namespace engine

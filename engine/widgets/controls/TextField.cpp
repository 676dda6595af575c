/*
 * Edits UTF-8 text through a caret and an anchor, both byte offsets that must lie on character
 * borders. Keys are read in update while the field has the focus, which is the selection kept by
 * Pointers; typing, pasting, erasing and setText all end in edit, which filters the input, and
 * then in select, which redraws. A secret field shows dots of another byte length, so places are
 * converted on the way to and from the label. One frame number shared by the fields lets a single
 * field use the keys of a frame.
 */
#include "engine/widgets/controls/TextField.h"

#include "engine/core/Sorting.h"
#include "engine/device/Device.h"
#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/World.h"
#include "engine/widgets/input/Pointers.h"
#include "engine/widgets/pictures/Sprite.h"
#include "engine/widgets/text/Label.h"

namespace engine {

DESCRIBE(TextField, characterLimit, digitsOnly, isSecret, multiline, ("text", &Self::text, &Self::setText), onChange,
         onSubmit, label, ("optional"), placeholder, caret, selection, ("private"), text_, caretPlace_, anchorPlace_,
         pressPosition_, pressPositionBefore_, caretMovedAt_)

namespace {

constexpr double caretBlinkSeconds = 1;
constexpr std::string_view secretDot = "•";

/// A key that hands the focus on must not act in the next field too.
std::int64_t frameOfLastKeys = -1;

// In UTF-8, the bytes after a character's first have the top bits 10.
bool continuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

// Bytes of characters beyond ASCII all count as part of a word, so a word is not cut inside one;
// testing them first also keeps negative values from isalnum.
bool belongsToWord(char byte) { return (byte & 0x80) || std::isalnum(byte) || byte == '_'; }

std::string dotsFor(std::string_view text) {
    std::string dots;
    for (const char byte : text)
        if (!continuesCharacter(byte)) dots += secretDot;
    return dots;
}

void followTabKey() {
    if (!Input::wasTyped(Key::tab) || Input::isHeld(Key::alt)) return;
    List<Ref<TextField>> fields = World::all<TextField>();
    fields.removeIf([](const auto& field) { return !field->isRunning() || !field->touchArea()->isReachable(); });
    if (fields.empty()) return;
    sortStably(fields, [](const Ref<TextField>& a, const Ref<TextField>& b) {
        const Vec2 first = a->touchArea()->screenCenter(), second = b->touchArea()->screenCenter();
        // Higher fields come first, as y grows upwards, and those at one height go from left to
        // right.
        return std::pair(-first.y, first.x) < std::pair(-second.y, second.x);
    });
    if (Input::isHeld(Key::shift)) std::ranges::reverse(fields);
    // Wraps around: after the last of three fields, (2 + 1) % 3 leads back to the first.
    const Ref<TextField> next = fields[(fields.indexOf(TextField::focused()) + 1) % fields.size()];
    next->setFocus(true);
    next->selectAll();
}

const FrameHook tabKeyHook(FramePhase::pointers, followTabKey);
const FrameHook forgetLastKeys(FramePhase::shutdown, [] { frameOfLastKeys = -1; });

} // namespace

Ref<TextField> TextField::focused() {
    const Ref<TouchArea> area = Pointers::selected();
    const Ref<TextField> field = area ? area->object().get<TextField>() : nullptr;
    return field && field->isRunning() ? field : nullptr;
}

bool TextField::takesKeys() { return focused() || frameOfLastKeys == Clocks::frame(); }

void TextField::setText(std::string_view text) { edit(0, length(), text); }

void TextField::setFocus(bool focus) {
    if (focus && isRunning()) Pointers::select(touchArea());
    const Ref<TouchArea> selected = Pointers::selected();
    // Giving up the focus must not clear a selection that already belongs to another object.
    if (focus || !selected || &selected->object() != &object()) return;
    Pointers::select(nullptr);
    if (!isRunning()) Input::endTextEntry();
}

void TextField::whenSelected(bool isSelected) {
    if (isSelected) Input::beginTextEntry(touchArea()->screenRect());
    else Input::endTextEntry();
    // Collapses any selection on gaining and on losing the focus, and redraws the frame and caret
    // for the new state.
    select(length(), length());
}

void TextField::whenPressed(bool isDown, const Pointer& pointer) {
    if (!isDown || pointer.id == Pointer::keyId) return;
    pressPositionBefore_ = std::exchange(pressPosition_, pointer.position);
    moveCaret(placeUnder(pointer));
}

void TextField::whenDoubleClicked(const Pointer& pointer) {
    if (distance(pressPosition_, pressPositionBefore_) > Pointers::dragThreshold * Display::height()) return;
    if (isSecret) return selectAll(); // where its words end is a secret too
    // In "ab cd", a place of 1 widens to 0 and 2, which selects "ab".
    int start = placeUnder(pointer), end = start;
    while (start > 0 && belongsToWord(text_[start - 1])) --start;
    while (end < length() && belongsToWord(text_[end])) ++end;
    select(start, end);
}

void TextField::update() {
    if (!hasFocus()) return;
    // Counted from the last caret move, so the caret is visible for the first half second after
    // each one.
    if (caret) caret->setEnabled(std::fmod(Clocks::real() - caretMovedAt_, caretBlinkSeconds) < caretBlinkSeconds / 2);
    // When Enter here makes a handler focus another field, that field's update in the same frame
    // stops at this line and does not see the Enter again.
    if (std::exchange(frameOfLastKeys, Clocks::frame()) == Clocks::frame()) return;
    if (!Input::typedText().empty()) replaceSelection(Input::typedText());
    followCaretKeys();
    // Ctrl with Alt is how some keyboards type further characters.
    if (Input::isHeld(Key::control) && !Input::isHeld(Key::alt)) followShortcuts();
    followEditingKeys();
}

void TextField::followCaretKeys() {
    // Without Shift, an arrow key first collapses a selection: with bytes 2 to 5 selected, left
    // goes to 2 and right to 5, not one character further.
    const bool leavesSelection = anchorPlace_ != caretPlace_ && !Input::isHeld(Key::shift);
    if (Input::wasTyped(Key::left)) moveCaret(leavesSelection ? selectionStart() : placeBesideCaret(-1));
    if (Input::wasTyped(Key::right)) moveCaret(leavesSelection ? selectionEnd() : placeBesideCaret(1));
    if (Input::wasTyped(Key::home)) moveCaret(0);
    if (Input::wasTyped(Key::end)) moveCaret(length());
}

void TextField::followShortcuts() {
    if (Input::wasTyped(Key::a)) selectAll();
    const bool cuts = Input::wasTyped(Key::x);
    if ((cuts || Input::wasTyped(Key::c)) && !isSecret && anchorPlace_ != caretPlace_) {
        Device::setClipboard(text_.substr(selectionStart(), selectionEnd() - selectionStart()));
        if (cuts) replaceSelection({});
    }
    if (!Input::wasTyped(Key::v)) return;
    if (const std::string pasted = Device::clipboard(); !pasted.empty()) replaceSelection(pasted);
}

void TextField::followEditingKeys() {
    if (Input::wasTyped(Key::backspace)) erase(-1);
    if (Input::wasTyped(Key::forwardDelete)) erase(1);
    if (Input::wasTyped(Key::escape)) setFocus(false);
    if (!Input::wasTyped(Key::enter)) return;
    if (multiline) return replaceSelection("\n");
    // The focus goes before the event, so that a handler can give it to this field or another and
    // have it stay there.
    setFocus(false);
    onSubmit();
}

void TextField::erase(int direction) {
    // With nothing selected, the neighbouring character becomes the selection. At either end of
    // the text that is empty, so nothing changes and onChange stays silent.
    if (anchorPlace_ == caretPlace_) anchorPlace_ = placeBesideCaret(direction);
    replaceSelection({});
}

bool TextField::allows(char32_t character) const {
    if (digitsOnly) return character >= U'0' && character <= U'9';
    // Drops control characters such as tabs and carriage returns from pasted text as well; with
    // digitsOnly, even a multiline field takes no line break.
    return character == U'\n' ? multiline : character >= U' ' && character != 0x7F;
}

void TextField::edit(int from, int to, std::string_view typed) {
    std::string edited = text_.substr(0, from);
    const std::string tail = text_.substr(to);
    // The replaced bytes don't count: with a limit of 10 and 4 + 3 units kept around them, 3 are
    // free.
    int room = characterLimit > 0 ? characterLimit - unitCount(edited) - unitCount(tail) : INT32_MAX;
    for (std::size_t position = 0; position < typed.size();) {
        const char32_t character = nextCodePoint(typed, position);
        // A refused character costs no room. One that doesn't fit still lowers it below zero, so
        // everything after it is left out too: with 1 unit left, an emoji of 2 gives -1, and a
        // following letter is not squeezed in.
        if (allows(character) && (room -= character > 0xFFFF ? 2 : 1) >= 0) appendCodePoint(edited, character);
    }
    const int caretPlace = static_cast<int>(edited.size());
    edited += tail;
    const bool hasChanged = std::exchange(text_, edited) != edited;
    if (object().isDormant()) return;
    select(caretPlace, caretPlace);
    if (hasChanged) onChange();
}

int TextField::placeBesideCaret(int direction) const {
    // Passes over continuation bytes: left from place 2, behind a two-byte character, meets one at
    // 1 and ends at 0.
    int place = caretPlace_ + direction;
    while (place > 0 && place < length() && continuesCharacter(text_[place])) place += direction;
    return std::clamp(place, 0, length());
}

int TextField::placeUnder(const Pointer& pointer) const {
    if (!label) return length();
    const int shownPlace = label->offsetNearest(pointer.positionIn(label->object()));
    if (!isSecret) return shownPlace;
    std::size_t place = 0;
    // The label's offset counts bytes of dots, three to each: an offset of 6 means two dots, so
    // two characters of the real text are skipped, however long they are.
    for (std::size_t dots = shownPlace / secretDot.size(); dots > 0 && place < text_.size(); --dots)
        nextCodePoint(text_, place);
    return static_cast<int>(place);
}

void TextField::moveCaret(int place) { select(Input::isHeld(Key::shift) ? anchorPlace_ : place, place); }

void TextField::select(int anchor, int caret) {
    // Clamped because the text may have become shorter since the places were taken.
    anchorPlace_ = std::clamp(anchor, 0, length());
    caretPlace_ = std::clamp(caret, 0, length());
    caretMovedAt_ = Clocks::real();
    show();
}

void TextField::show() {
    if (placeholder) placeholder->setActive(text_.empty());
    if (const Ref<Sprite> frame = object().get<Sprite>()) frame->showInstead(hasFocus() ? "_focused" : "");
    if (!label) return;
    label->setMarkup(false);
    // The label needs the new text before the selection and caret are placed, since both ask it
    // for their rectangles.
    label->setText(isSecret ? dotsFor(text_) : text_);
    if (selection) showSelection();
    if (!caret) return;
    const Rect place = FlatPose::between(label->object(), caret->object()).bounds(caretRectAt(caretPlace_));
    caret->cover(widened(place, {caret->width() / 2, 1}));
    caret->setEnabled(hasFocus());
}

// A selection of several lines is marked by those whole lines.
void TextField::showSelection() const {
    selection->setEnabled(hasFocus() && anchorPlace_ != caretPlace_);
    if (!selection->isEnabled()) return;
    const Rect first = caretRectAt(selectionStart()), last = caretRectAt(selectionEnd()), box = label->localRect();
    const bool isOneLine = first.y == last.y;
    // Reaches from the bottom of the last line to the top of the first; the sides are the two
    // caret places on one line, and the label's box on several.
    const Rect marked =
        Rect::between({isOneLine ? first.x : box.x, last.y}, {isOneLine ? last.x : box.max().x, first.max().y});
    selection->cover(widened(FlatPose::between(label->object(), selection->object()).bounds(marked), {0, 2}));
}

Rect TextField::caretRectAt(int place) const {
    // The reverse of placeUnder: a place behind two characters becomes offset 6 in the dots.
    return label->caretAt(isSecret ? static_cast<int>(dotsFor(text_.substr(0, place)).size()) : place);
}

} // namespace engine

#include "engine/input/Input.h"

#include "engine/scene/FrameLoop.h"

#include <bitset>

namespace engine {

DESCRIBE_ENUM(Key, none, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, u, v, w, x, y, z, digit0, digit1,
              digit2, digit3, digit4, digit5, digit6, digit7, digit8, digit9, f1, f2, f3, f4, f5, f6, f7, f8, f9, f10,
              f11, f12, f13, escape, enter, space, tab, backspace, forwardDelete, left, right, up, down, home, end,
              pageUp, pageDown, backQuote, leftBracket, rightBracket, backslash, shift, control, alt, mouseRight,
              mouseMiddle, padA, padB, padX, padY, padBack, padGuide, padStart, padLeftStick, padRightStick,
              padLeftShoulder, padRightShoulder, padUp, padDown, padLeft, padRight)

namespace {

using KeySet = std::bitset<static_cast<int>(Key::count)>;

struct InputState {
    List<Touch> touches, shownTouches;
    std::optional<Vec2> mousePosition;
    float scroll = 0;
    KeySet held, pressed, released, typed;
    std::string text;
    bool showsKeys = true;
    float axes[static_cast<int>(Axis::count)] = {};
    InputDevice lastDevice = InputDevice::keyboardAndMouse;

    /// Each answers false when it has to wait for the next frame.
    List<Callback<bool()>> posted;
} inputState;

bool applyTouch(int id, Touch::Phase phase, Vec2 position) {
    using enum Touch::Phase;
    Touch* touch = inputState.touches.findIf([id](const Touch& each) { return each.id == id; });
    if (!touch) {
        if (phase != began) return true;
        inputState.touches.add({id, began, position, {}});
        inputState.lastDevice = id == Touch::mouseId ? InputDevice::keyboardAndMouse : InputDevice::touchScreen;
        return true;
    }
    if (touch->phase == began || touch->isOver()) return false;
    touch->delta += position - std::exchange(touch->position, position);
    touch->phase = phase == began ? moved : phase;
    return true;
}

KeySet keySetOf(std::initializer_list<Key> keys) {
    KeySet set;
    for (const Key key : keys) set.set(static_cast<int>(key));
    return set;
}

/// The keys that act on a text instead of adding to it.
const KeySet editingKeys = [] {
    using enum Key;
    return keySetOf({escape, enter, tab, backspace, forwardDelete, left, right, up, down, home, end});
}();
const KeySet modifierKeys = keySetOf({Key::shift, Key::control, Key::alt});

/// Then the modifiers stay as they are for this frame, so that a quick Ctrl-V is still seen with its Ctrl.
bool hasTypedUnderModifiers() { return (inputState.typed & ~modifierKeys).any() || !inputState.text.empty(); }

// Editing keys and texts take turns, so that "a", backspace, "b" keeps its order. The repeats of a held key that
// fall into one frame count as one: they would otherwise pile up, and delay all input, while frames are slow.
bool applyKey(Key key, bool down) {
    const int index = static_cast<int>(key);
    if (inputState.typed[index]) return down;
    if (modifierKeys[index] && inputState.held[index] != down && hasTypedUnderModifiers()) return false;
    if (inputState.released[index] || (down && editingKeys[index] && !inputState.text.empty())) return false;
    if (inputState.held[index] != down) (down ? inputState.pressed : inputState.released).set(index);
    inputState.held[index] = inputState.typed[index] = down;
    // Escape says nothing, being a phone's back key too.
    if (down && key != Key::escape)
        inputState.lastDevice = key >= Key::padA ? InputDevice::controller : InputDevice::keyboardAndMouse;
    return true;
}

bool applyText(const std::string& text) {
    if ((inputState.typed & editingKeys).any()) return false;
    inputState.text += text;
    return true;
}

void beginInputFrame() {
    inputState.touches.removeIf([](const Touch& touch) { return touch.isOver(); });
    for (Touch& touch : inputState.touches) touch = {touch.id, Touch::Phase::still, touch.position, {}};
    inputState.pressed = inputState.released = inputState.typed = {};
    inputState.scroll = 0;
    inputState.text.clear();
    while (!inputState.posted.empty() && inputState.posted.front()()) inputState.posted.removeAt(0);

    inputState.shownTouches.clear();
    inputState.shownTouches.append(inputState.touches);
    inputState.showsKeys = true;
    if (Input::intercept) Input::intercept();
}

bool shows(const KeySet& keys, Key key) { return inputState.showsKeys && keys[static_cast<int>(key)]; }

const FrameHook inputHook(FramePhase::input, beginInputFrame);
const FrameHook inputShutdown(FramePhase::shutdown, [] { inputState = {}; });

} // namespace

const List<Touch>& Input::touches() noexcept { return inputState.shownTouches; }
std::optional<Vec2> Input::mousePosition() noexcept { return inputState.mousePosition; }
float Input::scroll() noexcept { return inputState.scroll; }
bool Input::isHeld(Key key) noexcept { return shows(inputState.held, key); }
bool Input::wasPressed(Key key) noexcept { return shows(inputState.pressed, key); }
bool Input::wasReleased(Key key) noexcept { return shows(inputState.released, key); }
bool Input::wasTyped(Key key) noexcept { return shows(inputState.typed, key); }
const std::string& Input::typedText() noexcept { return inputState.text; }
float Input::axis(Axis axis) noexcept { return inputState.axes[static_cast<int>(axis)]; }
InputDevice Input::lastDevice() noexcept { return inputState.lastDevice; }

bool Input::isAnythingHeld() noexcept {
    for (const float value : inputState.axes)
        if (value != 0) return true;
    return !inputState.touches.empty() || inputState.held.any();
}

void Input::withholdTouch(int id) {
    inputState.shownTouches.removeIf([id](const Touch& touch) { return touch.id == id; });
}

void Input::withholdScroll() noexcept { inputState.scroll = 0; }

void Input::withholdKeys() noexcept {
    inputState.showsKeys = false;
    inputState.text.clear();
}

void Input::postTouch(int id, Touch::Phase phase, Vec2 position) {
    inputState.posted.add({nullptr, [=] { return applyTouch(id, phase, position); }});
}

void Input::postMouseMove(Vec2 position) {
    inputState.mousePosition = position;
    postTouch(Touch::mouseId, Touch::Phase::moved, position);
}

void Input::postScroll(float notches) {
    const auto apply = [notches] {
        inputState.scroll += notches;
        return true;
    };
    inputState.posted.add({nullptr, apply});
}

void Input::postKeyDown(Key key) {
    if (key != Key::none) inputState.posted.add({nullptr, [key] { return applyKey(key, true); }});
}

void Input::postKeyUp(Key key) {
    if (key != Key::none) inputState.posted.add({nullptr, [key] { return applyKey(key, false); }});
}

void Input::postText(std::string text) {
    inputState.posted.add({nullptr, [text] { return applyText(text); }});
}

void Input::postAxis(Axis axis, float value) {
    inputState.axes[static_cast<int>(axis)] = value;
    if (value != 0) inputState.lastDevice = InputDevice::controller;
}

} // namespace engine

#include "game/ui/framework/controls/KeyBindings.h"

#include "engine/input/Input.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/input/KeyShortcut.h"

DESCRIBE(KeyBindButton, keyCode)
DESCRIBE(KeyBindEmpty)
DESCRIBE(UIKeyListener, keyCode, functionName, ("optional"), eventReceiver, ("private"), callback)

void KeyBindButton::Initialize(const Ref<SceneObject>& group, Key key) {
    belongGroup = group;
    object().getOrAdd<KeyShortcut>()->key = keyCode = key;
    Register();
}

void KeyBindButton::Enable(bool on) {
    if (const Ref<KeyShortcut> shortcut = object().get<KeyShortcut>()) shortcut->setEnabled(on);
}

void KeyBindButton::whenCreated() {
    if (keyCode != Key::none) Initialize(belongGroup, keyCode);
}

void KeyBindEmpty::Initialize(const Ref<SceneObject>& group, Key) {
    belongGroup = group;
    Register();
}

void KeyBindEmpty::whenCreated() { Register(); }

void UIKeyListener::update() {
    if (keyCode == Key::none || TextField::focused()) return;
    if (Input::wasPressed(keyCode)) Deliver("keyDown");
    if (Input::wasReleased(keyCode)) {
        Deliver("keyUp");
        Deliver("click");
    }
}

void UIKeyListener::Deliver(const std::string& happening) {
    if (eventReceiver) eventReceiver->send(functionName, {happening});
    else if (callback) callback(happening);
    else object().send(functionName, {happening});
}

#pragma once
#include "engine/input/Key.h"
#include "game/ui/framework/controls/UIKeyBindManager.h"

/// Lets a key click the button on its object. A template gives it `belongGroup` and `keyCode`; code calls `Initialize`.
class KeyBindButton : public KeyBindComponent {
public:
    void Initialize(const Ref<SceneObject>& group, Key key);
    void Enable(bool on) override;

    Key keyCode = Key::none;

private:
    static const Type description;

    void whenCreated() override;
};

/// Binds nothing, and so silences the groups below its own.
class KeyBindEmpty : public KeyBindComponent {
public:
    void Initialize(const Ref<SceneObject>& group, Key = Key::none);

private:
    static const Type description;

    void whenCreated() override;
};

/// Reports a key as "keyDown", and then "keyUp" and "click", unless a text field has the focus.
class UIKeyListener : public KeyBindComponent {
public:
    void Enable(bool on) override { setEnabled(on); }

    Key keyCode = Key::none;
    /// `functionName` is sent to it. Without it `callback` is called, and without that its own object gets the message.
    Ref<SceneObject> eventReceiver;
    std::string functionName;
    Callback<void(const std::string&)> callback;

private:
    static const Type description;

    void whenStarted() override { Register(); }
    void update() override;
    void Deliver(const std::string& happening);
};

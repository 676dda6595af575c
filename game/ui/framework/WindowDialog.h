#pragma once
#include "game/foundation/Engine.h"

/// A message with one button, or a question with two. Either button closes it before its action runs.
class WindowDialog : public Component {
public:
    void PressOK() { Close(fnOK); }
    void PressCancel() { Close(fnCancel); }

    std::string text;
    bool IsMessage = false;
    Action fnOK, fnCancel;
    Event<void()> onClose;

private:
    static const Type description;

    void Close(Action action);
};

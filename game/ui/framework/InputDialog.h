#pragma once
#include "game/foundation/Engine.h"

/// Asks for a line of text.
class InputDialog : public Component {
public:
    std::string EnteredText() const { return unitRange(text, 0, characterLimit); }
    void SetCharacterLimit(int limit) { characterLimit = limit; }
    /// For a caller that checks the text, and closes the dialog itself.
    void KeepOpenOnOK() { closesOnOK = false; }

    void PressOK();
    void OnClose() { object().destroy(); }

    std::string text;
    Action fnOK;

private:
    static const Type description;

    int characterLimit = INT32_MAX;
    bool closesOnOK = true;
};

#pragma once
#include "game/foundation/Engine.h"

class InputDialog;

/// Makes a new player choose a name.
class ChangeNameManager : public Record {
public:
    /// `onNamed` runs at once for a player who has one; otherwise when the server has accepted it. The prompt's only
    /// other way leads back to the login screen.
    void ChangeName(const Action& onNamed);

    /// In characters.
    static int LongestName();

private:
    void Confirm(const Action& onNamed);
    void Submit(const std::string& name, const Action& onNamed);

    Ref<InputDialog> inputdialog;
};

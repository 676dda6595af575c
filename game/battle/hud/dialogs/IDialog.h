#pragma once

/// A battle's pause dialog, of whichever mode.
class IDialog {
public:
    /// Closes it, and the battle goes on.
    virtual void OnContinueClick() = 0;

protected:
    ~IDialog() = default;
};

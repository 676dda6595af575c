#pragma once
#include "engine/core/Core.h"

// The message and confirm dialogs, for tests that only meet them on their way. Dialogs that are closing don't count.

/// The texts of the open dialogs, the topmost last.
engine::List<std::string> dialogTexts();
/// These press a button of the topmost dialog, and raise a `Fault` when there is no such button.
void confirmDialog();
void cancelDialog();

/// The texts of the alerts that haven't faded yet, the newest last.
engine::List<std::string> alertTexts();
/// The newest of them, or the empty text.
std::string lastAlert();
/// The same, and all of them go.
std::string takeAlert();

#include "tests/support/Dialogs.h"

#include "engine/scene/World.h"
#include "game/ui/framework/WindowDialog.h"

List<std::string> dialogTexts() {
    List<std::string> texts;
    for (const Ref<WindowDialog>& dialog : World::all<WindowDialog>()) texts.add(dialog->text);
    return texts;
}

void confirmDialog() { World::all<WindowDialog>().back()->PressOK(); }

void cancelDialog() {
    const Ref<WindowDialog> dialog = World::all<WindowDialog>().back();
    if (dialog->IsMessage) throw Fault("A message has no cancel button.");
    dialog->PressCancel();
}

/*
 * Looks up dialogs and alerts in the live scene at each call and keeps no state of its own.
 * Buttons are pressed by sending a click to their touch area, on the last dialog in the list.
 */
#include "tests/support/Dialogs.h"

#include "engine/scene/World.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/Pointers.h"
#include "game/ui/framework/WindowDialog.h"

namespace {

List<Ref<WindowDialog>> openDialogs() {
    List<Ref<WindowDialog>> dialogs = World::all<WindowDialog>();
    // A dialog that was just answered can still be in the world, and would otherwise be pressed a
    // second time.
    dialogs.removeIf([](const Ref<WindowDialog>& dialog) { return dialog->Closing(); });
    return dialogs;
}

} // namespace

List<std::string> dialogTexts() {
    List<std::string> texts;
    for (const Ref<WindowDialog>& dialog : openDialogs()) texts.add(dialog->Text->text());
    return texts;
}

void confirmDialog() { Pointers::sendClick(*openDialogs().back()->OKBtn->touchArea()); }

void cancelDialog() {
    const Ref<WindowDialog> dialog = openDialogs().back();
    if (dialog->IsMessage) throw Fault("A message has no cancel button.");
    Pointers::sendClick(*dialog->CancelBtn->touchArea());
}

List<std::string> alertTexts() {
    List<std::string> texts;
    for (const Ref<SceneObject>& label : World::allNamed("UIAlertMessage/Label"))
        texts.add(label->get<Label>()->text());
    return texts;
}

std::string lastAlert() { return alertTexts().empty() ? "" : alertTexts().back(); }

std::string takeAlert() {
    const std::string text = lastAlert();
    // Taken out at once, without waiting for a frame, so `lastAlert` is empty right after.
    for (const Ref<SceneObject>& alert : World::allNamed("UIAlertMessage")) alert->destroyNow();
    return text;
}

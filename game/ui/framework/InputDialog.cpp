/*
 * Asks for a line of text and hands it out through EnteredText. Initialize makes both buttons
 * close the dialog; Init then adds the caller's action after that, and the other methods adapt the
 * buttons to stricter uses.
 */
#include "game/ui/framework/InputDialog.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(InputDialog, OKBtn, CancelBtn, Tietle, OKText, CancelText, InputText, ("private"), m_OKPlace)

void InputDialog::Initialize() {
    // Noted before InitStartRename can centre the button, so that OfferWayOut can put it back.
    m_OKPlace = OKBtn->object().localPosition();
    OKBtn->onClick += {this, &CUIWindow::OnClose};
    CancelBtn->onClick += {this, &CUIWindow::OnClose};
}

void InputDialog::Init(const std::string& ok, const std::string& cancel, const std::string& title,
                       const std::string& text, Action fn) {
    Tietle->setText(title);
    InputText->setText(text);
    if (!ok.empty()) OKText->setText(ok);
    if (!cancel.empty()) CancelText->setText(cancel);
    if (fn) OKBtn->onClick += fn;
}

void InputDialog::InitStartRename() {
    CancelBtn->object().setActive(false);
    OKBtn->object().setLocalPosition({0, OKBtn->object().localPosition().y, 0});
}

void InputDialog::OfferWayOut(const std::string& text, const Action& leave) {
    OKBtn->object().setLocalPosition(m_OKPlace);
    CancelBtn->object().setActive(true);
    CancelText->setText(text);
    CancelBtn->onClick += leave;
}

void InputDialog::update() { InputText->setFocus(!Closing() && InputText->touchArea()->isReachable()); }

// It takes away the handler that Initialize added, so it has to be called after that. The cancel
// button still closes the dialog.
void InputDialog::KeepOpenOnOK() { OKBtn->onClick -= {this, &CUIWindow::OnClose}; }

void InputDialog::SetCharacterLimit(int limit) {
    InputText->characterLimit = limit;
    InputText->setText(EnteredText());
}

std::string InputDialog::EnteredText() const { return InputText->text(); }

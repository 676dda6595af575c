#include "game/startup/windows/UIAccountLogin.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UIAccountLogin, UserName, Password, SubmitButton, OnEdited, FocusPassword, Submit, ("private"), onSubmit)

void UIAccountLogin::Initialize() {
    UserName->setText(SavedLogin::TypedName());
    (UserName->text().empty() ? UserName : Password)->setFocus(true);
    onSubDestroy += {this, &UIAccountLogin::OfferAnotherTry};
    OnEdited();
}

void UIAccountLogin::TakeAnswer(bool accepted) {
    if (!accepted) return;
    Password->setText("");
    OnClose();
}

// The message about a refusal has taken the focus.
void UIAccountLogin::OfferAnotherTry() {
    FocusPassword();
    Password->selectAll();
}

void UIAccountLogin::OnEdited() {
    SubmitButton->setUsable(!trim(UserName->text()).empty() && !Password->text().empty());
}

void UIAccountLogin::FocusPassword() { Password->setFocus(true); }

void UIAccountLogin::Submit() {
    if (SubmitButton->isUsable()) onSubmit({LoginKind::Account, std::string(trim(UserName->text())), Password->text()});
}

#include "game/startup/windows/UIAccountLogin.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UIAccountLogin, UserName, Password, SubmitButton, OnEdited, FocusPassword, Submit, ("private"), onSubmit)

void UIAccountLogin::Initialize() {
    UserName->setText(SavedLogin::TypedName());
    (UserName->text().empty() ? UserName : Password)->setFocus(true);
    OnEdited();
}

void UIAccountLogin::TakeAnswer(bool accepted) {
    Password->setText("");
    if (accepted) OnClose();
}

void UIAccountLogin::OnEdited() {
    SubmitButton->setUsable(!trim(UserName->text()).empty() && !Password->text().empty());
}

void UIAccountLogin::FocusPassword() { Password->setFocus(true); }

void UIAccountLogin::Submit() {
    if (SubmitButton->isUsable()) onSubmit({LoginKind::Account, std::string(trim(UserName->text())), Password->text()});
}

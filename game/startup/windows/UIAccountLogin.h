#pragma once
#include "game/session/SavedLogin.h"
#include "game/ui/framework/CUIWindow.h"

/// Asks for an account's name and password. It stays open until the portal has accepted them.
class UIAccountLogin : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Login/UIAccountLogin";

    void Initialize() override;
    /// After a refusal all that was typed stays, for another try.
    void TakeAnswer(bool accepted);

    Callback<void(const Credentials&)> onSubmit;

    Ref<TextField> UserName, Password;
    Ref<Button> SubmitButton;

private:
    static const Type description;

    void OfferAnotherTry();
    void OnEdited();
    void FocusPassword();
    void Submit();
};

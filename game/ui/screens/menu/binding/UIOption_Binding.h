#pragma once
#include "game/ui/framework/CUIWindow.h"

enum class LoginKind;

/// Binds the account to Facebook, at the left, or to Google Play Games. It stays open after a binding.
class UIOption_Binding : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIOption_Binding";

    void Initialize() override;
    /// Gives binding up for this session.
    void onbinderror();

    /// Told true after each binding, and false when the player gives up.
    Callback<void(bool bound)> callback;

    Ref<Button> Btn_left, Btn_right;
    Ref<Label> Lb_left, Lb_right;

private:
    static const Type description;

    void ShowService(LoginKind kind, bool isBound);
    void StartBinding(LoginKind kind);
};

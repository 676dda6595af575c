#include "game/ui/screens/menu/binding/UIOption_Binding.h"

#include "engine/widgets/Widgets.h"
#include "game/session/Main.h"
#include "game/ui/screens/menu/binding/AccountBinding.h"

DESCRIBE(UIOption_Binding, Btn_left, Btn_right, Lb_left, Lb_right, onbinderror, ("private"), callback)

void UIOption_Binding::Initialize() {
    for (const LoginKind kind : {LoginKind::Google_Server, LoginKind::Facebook})
        ShowService(kind, !Main::Instance()->GetBindID(kind).empty());
}

void UIOption_Binding::ShowService(LoginKind kind, bool isBound) {
    const bool isLeft = kind == LoginKind::Facebook;
    const std::string name = Translations::text(isLeft ? "UI30032" : "UI30024");
    (isLeft ? Lb_left : Lb_right)->setText(isBound ? concat(name, "\n", Translations::text("UI30023")) : name);
    (isLeft ? Btn_left : Btn_right)->onClick.set({this, [this, kind, isBound] {
                                                      if (isBound) AccountBinding::ShowBound();
                                                      else StartBinding(kind);
                                                  }});
}

void UIOption_Binding::StartBinding(LoginKind kind) {
    const auto onBound = [this, kind] {
        if (isDestroyed()) return;
        ShowService(kind, true);
        callback.callIfSet(true);
    };
    const Ref<AccountBinding> binding = make<AccountBinding>(kind);
    binding->onBound = {this, onBound};
    binding->onGivenUp = {this, &UIOption_Binding::OnClose};
    binding->Start();
}

void UIOption_Binding::onbinderror() {
    Main::Instance()->CancelBind = true;
    callback.callIfSet(false);
    OnClose();
}

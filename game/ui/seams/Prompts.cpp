#include "game/session/Prompts.h"

#include "game/ui/framework/CUIManager.h"

void Tell(const std::string& text, Action then) { TellWithButton("", text, std::move(then)); }

void TellWithButton(const std::string& button, const std::string& text, Action then) {
    TheWindows().ShowMessage(button, "", text, std::move(then));
}

void Ask(const std::string& text, Action onYes, Action onNo) {
    TheWindows().ShowDialog("", "", "", text, std::move(onYes), std::move(onNo));
}

void Alert(const std::string& text) { TheWindows().ShowAlertMessage(text); }

void OpenConnecting(std::string_view key, float delaySeconds, const std::string& text) {
    TheWindows().UIConnect(key, delaySeconds, text);
}

void CloseConnecting(std::string_view key) { TheWindows().CloseConnect(key); }

void OfferToReconnect(Action retry) { TheWindows().UIReconnect(std::move(retry)); }

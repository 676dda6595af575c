#pragma once
#include "game/foundation/Engine.h"

// The short way to speak to the player, for screens and for the floors below the interface alike. Texts are localised
// already. These are a seam: ui/seams/Prompts.cpp hands them to the window manager, which has the longer forms with
// titles and other buttons.
//
// None of them waits: the caller goes on, and what depends on the answer stands in the action. `{this, …}` keeps that
// from running once the component or window that has asked is gone.

/// A message box; `then` runs when the player has confirmed it.
void Tell(const std::string& text, Action then = {});
void TellWithButton(const std::string& button, const std::string& text, Action then = {});
/// A question with the usual two buttons. The back key says no.
void Ask(const std::string& text, Action onYes, Action onNo = {});
/// A line that shows for a moment and needs no answer.
void Alert(const std::string& text);

/// The "connecting" overlay stays for as long as any key is open. An empty text stands for the usual one.
void OpenConnecting(std::string_view key, float delaySeconds = 0, const std::string& text = {});
void CloseConnecting(std::string_view key);
/// Says that the server can't be reached; `retry` runs when the player asks for it.
void OfferToReconnect(Action retry);

#pragma once
#include "game/foundation/Engine.h"

/// What the guild and the chat ask of the interface. A seam, which ui/seams/SocialScreens.cpp joins to the windows.
namespace SocialScreens {

/// False when it is open already.
bool OpenChat();
/// Has an open chat window draw its lines anew: `atOnce`, or else when the reader is at the newest one.
void RefreshChat(bool atOnce);
/// The wording of the marquee's notice with that number; empty when it isn't known.
std::string NoticeText(int index);

bool IsGuildWindowOpen();
/// One after another, from the top.
void CloseAllWindows();
} // namespace SocialScreens

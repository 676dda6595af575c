#include "game/ui/framework/controls/UIButtonSoundPlayer.h"

#include "game/audio/GameSoundManager.h"

DESCRIBE_ENUM(ControlSound::Trigger, OnClick, OnPress, OnPressOut)
DESCRIBE(ControlSound, trigger)
DESCRIBE(UIButtonSoundPlayer, clipName)
DESCRIBE(UICheckBoxSoundPlayer, isActive, enableClipName, disableClipName)

void ControlSound::whenClicked(const Pointer&) {
    if (trigger == Trigger::OnClick) PlaySound();
}

void ControlSound::whenPressed(bool isDown, const Pointer&) {
    if (trigger == (isDown ? Trigger::OnPress : Trigger::OnPressOut)) PlaySound();
}

void UIButtonSoundPlayer::PlaySound() { GameSoundManager::Instance()->PlaySoundUI(clipName); }

void UICheckBoxSoundPlayer::PlaySound() {
    const std::string& clipName = isActive ? enableClipName : disableClipName;
    if (clipName.empty()) isActive = !isActive;
    else GameSoundManager::Instance()->PlaySoundUI(clipName);
}

#pragma once
#include "game/battle/hud/world/HUDHPBarSprite.h"

class CharacterAttribute;

/// The large bar of a boss, at the top of the screen.
// Unfinished: its overrides, and all but what an actor's bar asks.
class HUDBossHPBarSprite : public HUDHPBarSprite {
public:
    void SetSelectBtnPosition(class HUDSelectBtn& button) const;
    void Init(int MaxHP, std::string_view bossName, const Ref<CharacterAttribute>& attributes);
    void ToggleResistBar(bool shown);
    void UpdateResistBar(int value, int maximum);
    /// From 0 to 1.
    void ResistBarChargingEffect(float timePass);

    Ref<SceneObject> NextBar;
};

#pragma once
#include "game/battle/hud/HUDGameUI.h"
#include "tests/support/CombatTest.h"

class BareScene;
class HUDHPBarSprite;

/// The whole HUD over dummies, without a battle, on a screen of 960 by 640. The camera looks down on the origin from
/// behind, as a battle's does, and the dummy `hero` stands there.
class HubTest : public CombatTest {
protected:
    HubTest();

    /// The HUD's pools as a battle fills them.
    void stockBoards();
    /// Binds a red bar to it.
    static HUDHPBarSprite& giveBar(const Ref<Dummy>& dummy);
    /// It is drawn, somewhere on the screen.
    bool isSeen(const Ref<Widget>& widget) const;
    /// The texts of the labels below it that are seen.
    List<std::string> textsBelow(SceneObject& object) const;

    BareScene& stage;
    Ref<Dummy> hero;
    Ref<HUDGameUI> hud;
};

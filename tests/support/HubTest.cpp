/*
 * Puts the HUD prefab under an interface camera in a bare scene, and offers helpers that read what
 * it shows. The constructor hands hero, cameras and HUD to the scene before the first frame runs.
 * `textsBelow` filters labels through `isSeen`; `stockBoards` is a separate step that the
 * constructor leaves to the test.
 */
#include "tests/support/HubTest.h"

#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/hud/pages/HUDBasePage.h"
#include "game/battle/hud/world/Board.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDHPBarSprite.h"
#include "tests/support/BareScene.h"
#include "tests/support/WindowTest.h"

// The base fixture's scene has to be a `BareScene`, since the result of the cast is dereferenced
// at once.
HubTest::HubTest() : stage(*scene.as<BareScene>()) {
    prepareWindowTest();
    stage.object().tag = "main_control";
    stage.hero = hero = ally();
    stage.camera =
        spawn("Eye tag=MainCamera at=0,14,-14 turn=45,0,0\n  + Camera fieldOfView=35 depth=-1 background=#56705a")
            ->get<Camera>();
    stage.interfaceCamera = instantiate("UI/Root")->getBelow<Camera>();
    stage.GameUI = hud =
        instantiate("UILocal/Prefabs/HUD_BasePagePanel", &stage.interfaceCamera->object())->get<HUDGameUI>();
    hud->SetupScreen();
    hud->ResizeHUD();
    frame();
}

void HubTest::stockBoards() {
    const Ref<SceneObject> source = Resources::load<SceneObject>("UILocal/Prefabs/DamageText");
    DamageBoardPool::Instance()->Allocate2D(source, 15);
    ScoreBoardPool::Instance()->Allocate2D(source, 5);
}

HUDHPBarSprite& HubTest::giveBar(const Ref<Dummy>& dummy) {
    dummy->BindHUD(BarColor::Red);
    return *dummy->HPBar()->_hpBarObject->get<HUDHPBarSprite>();
}

bool HubTest::isSeen(const Ref<Widget>& widget) const {
    // `InScreen` gets the center counted from the middle of the screen: at 960 by 640, a widget at
    // 480,320 is passed as 0,0. A null widget counts as unseen.
    return widget && widget->isRunning() && widget->panel()->isShown() && widget->finalAlpha() > 0 &&
           hud->InScreen(widget->screenCenter() - Display::size() / 2);
}

List<std::string> HubTest::textsBelow(SceneObject& object) const {
    List<std::string> texts;
    for (const Ref<Label>& label : object.allBelow<Label>())
        if (isSeen(label)) texts.add(label->text());
    return texts;
}

#pragma once
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/data/VersionControl.h"
#include "tests/support/BareScene.h"
#include "tests/support/WindowTest.h"

/// A `WindowTest` for one piece of the HUD, in a `BareScene` whose hub has no pages and does nothing.
class HUDPanelTest : public WindowTest {
protected:
    HUDPanelTest() {
        setSwitch(VersionControl::GameVoiceSound);
        scene->isLoadingCompleted = true;
        scene->iCtrlManager = make<ICtrlManager>(*scene);
        scene->GameUI = SceneObject::create("Hub", page)->add<HUDGameUI>();
        scene->GameUI->setEnabled(false);
    }

    template<class T> Ref<T> place(std::string_view path) {
        const Ref<SceneObject> piece = instantiate(path, page);
        piece->setLayerOfTree(page->layer());
        frame();
        return piece->get<T>();
    }

    const Ref<SceneObject> page = shownObject("Root/Camera");
    const Ref<BareScene> scene = spawn("Control tag=main_control")->add<BareScene>();
};

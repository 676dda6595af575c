#include "game/battle/hud/world/HUDPoolObject.h"

#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDHPBarSprite.h"
#include "game/battle/hud/world/HUDScreen.h"
#include "game/battle/hud/world/HUDTargetRadar2.h"

DESCRIBE(HUDPoolObject, ("optional"), HUDHPBarPosControl, HUDRadarPosControl)
DESCRIBE(HUDPoolObjectPool)

void HUDPoolObject::Initialize(SceneObject& parent, const Ref<HUDScreen>& hudscreen) {
    HUDHPBarPosControl = parent.add<HUDHPBar>();
    HUDRadarPosControl = parent.add<HUDTargetRadar2>();
    HUDHPBarPosControl->SetHUDScreen(hudscreen);
    HUDRadarPosControl->SetHUDScreen(hudscreen);
}

void HUDPoolObject::Register(const Ref<HUDScreen>& hudscreen) {
    if (!HUDHPBarPosControl->_hpBarObject) hudscreen->RegisterHPBar(nullptr, *HUDHPBarPosControl, {}, false, true);
    HUDHPBarPosControl->SetHUDScreen(hudscreen);
    hudscreen->RegisterRadar(*HUDRadarPosControl);
    HUDRadarPosControl->SetHUDScreen(hudscreen);
}

void HUDPoolObject::OnPool() {
    if (const Ref<HUDHPBar> bar = HUDHPBarPosControl) {
        bar->Disable();
        bar->DestoryName();
        if (bar->_hpBarTexture) bar->_hpBarTexture->Owner = nullptr;
    }
    if (HUDRadarPosControl) HUDRadarPosControl->Disable();
}

void HUDPoolObject::Toggle(bool toggle) {
    if (HUDHPBarPosControl) HUDHPBarPosControl->ShowBar(toggle, false);
    if (HUDRadarPosControl) HUDRadarPosControl->ToggleRadar(toggle);
}

void HUDPoolObject::AddSubName(std::string_view text, const Ref<HUDScreen>& screen) {
    screen->UpdateSubName(*HUDHPBarPosControl, text);
}

void HUDPoolObject::UpdateHPBarPosition() {
    if (HUDHPBarPosControl && HUDHPBarPosControl->isShowBar()) HUDHPBarPosControl->UpdateHPBarTexturePosition();
}

void HUDPoolObject::UpdateHPBarPositionMainPC() {
    if (HUDHPBarPosControl && HUDHPBarPosControl->isShowBar()) HUDHPBarPosControl->UpdateHPBarTexturePositionMainPC();
}

void HUDPoolObjectPool::whenCreated() {
    constexpr int mostIdleBundles = 50;
    NewObjectPool::whenCreated();
    NumToAllocate = 1;
    MaxPoolLimit = mostIdleBundles;
    ParentFolder = &object();
}

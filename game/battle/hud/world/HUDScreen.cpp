#include "game/battle/hud/world/HUDScreen.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/boss/HUDBossHPBarSprite.h"
#include "game/battle/hud/world/HUDBuff.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDTargetRadar2.h"
#include "game/battle/hud/world/HUDTargetRadarSprite.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE(HUDScreen, _prefHUDBuff, _PrefTargetRadarTexture, _PrefChestRadarTexture, _PrefHPBarTexture,
         _PrefBossHPBarTexture, _PrefSubName, ("private"), _panel, subNames, subNamePool)

namespace {

constexpr Vec3 nameAboveBar{0, 15, 0};

} // namespace

Ref<Panel> HUDScreen::panel() {
    if (!_panel) _panel = object().getOrAdd<Panel>();
    return _panel;
}

// Bars

Ref<SceneObject> HUDScreen::CreateBar(const Ref<SceneObject>& source, const HUDHPBar& bar) {
    const Ref<SceneObject> made = instantiate(source, &object());
    made->setLocalScale(made->localScale() * withZ(bar.BarScale(), 1));
    return made;
}

HUDHPBarSprite& HUDScreen::SmallSpriteOf(HUDHPBar& bar) {
    if (!bar._hpBarObject) {
        bar._hpBarObject = CreateBar(_PrefHPBarTexture, bar);
        bar._hpBarObject->get<HUDHPBarSprite>()->UnShow();
    }
    bar._hpBarTexture = bar._hpBarObject->get<HUDHPBarSprite>();
    return *bar._hpBarTexture;
}

void HUDScreen::RegisterHPBar(const Ref<Influence>& influence, HUDHPBar& bar, std::string_view Name, bool SubName,
                              bool precreateARAMSprite) {
    HUDHPBarSprite& sprite = SmallSpriteOf(bar);
    if (precreateARAMSprite) sprite.PreInit(panel());
    if (SubName) CreateSubBar(bar, Name, true, true);
    CreateHUDBuff(sprite, influence);
    CreateHUDArmor(sprite, influence);
}

void HUDScreen::RegisterBossHPBar(const Ref<Influence>& influence, HUDHPBar& bar, std::string_view BossName, bool SubHP,
                                  bool SubName) {
    if (!bar._bossHpBarObject) bar._bossHpBarObject = CreateBar(_PrefBossHPBarTexture, bar);
    bar._bossHpBarTexture = bar._bossHpBarObject->get<HUDBossHPBarSprite>();
    HUDBossHPBarSprite& sprite = *bar._bossHpBarTexture;
    if (!HUDAccess::IsBattle(Game::BattleType::WorldBoss)) sprite._NextBar->object().setActive(false);
    if (SubHP || SubName) CreateSubBar(bar, BossName, SubHP, SubName);
    CreateHUDBuff(sprite, influence);
    CreateHUDArmor(sprite, influence);
}

void HUDScreen::CreateSubBar(HUDHPBar& bar, std::string_view Name, bool SubHP, bool SubName) {
    HUDHPBarSprite& sprite = SmallSpriteOf(bar);
    if (!SubHP)
        for (const Ref<SceneObject>& part : sprite.object().children()) part->setActive(false);
    if (SubName && !sprite.m_pName) GiveName(sprite, Name, {1, 1});
}

void HUDScreen::CreateHUDBuff(HUDHPBarSprite& sprite, const Ref<Influence>& influence) {
    if (!sprite.HUDBuff) {
        if (!_prefHUDBuff) return;
        sprite.HUDBuff = instantiate(_prefHUDBuff, &sprite.object())->get<HUDBuff>();
        sprite.HUDBuff->Init(panel());
    }
    sprite.HUDBuff->Reset(influence);
    sprite.UpdateHUDBuffPosition();
}

void HUDScreen::CreateHUDArmor(HUDHPBarSprite& sprite, const Ref<Influence>& influence) {
    if (influence) sprite.SetArmorSprite(influence);
}

// Names

void HUDScreen::UpdateSubName(HUDHPBar& bar, std::string_view Name) {
    if (!bar._hpBarTexture) return;
    if (const Ref<Label> label = bar.m_pSubName()) label->setText(Name);
    else GiveName(*bar._hpBarTexture, Name, HUDGameUI::OriginScale);
}

void HUDScreen::GiveName(HUDHPBarSprite& sprite, std::string_view name, Vec2 scale) {
    sprite.m_pName = GetSubName();
    if (!sprite.m_pName) return;
    sprite.m_pName->object().setParent(&sprite.object(), Keep::localPose);
    sprite.m_pName->object().setLocalPose(nameAboveBar, {}, withZ(scale, 1));
    sprite.m_pName->setText(name);
    sprite.UpdateHUDBuffPosition();
}

void HUDScreen::PrecreateSubNames(int max) {
    while (subNames.size() < max) {
        const Ref<Label> label = InstantiateSubName();
        if (!label) return;
        ParkName(*label);
        subNames.add(label);
        subNamePool.add(true);
    }
}

Ref<Label> HUDScreen::GetSubName() {
    const Ref<Label> kept = GetSubNameFromPool();
    return kept ? kept : InstantiateSubName();
}

Ref<Label> HUDScreen::GetSubNameFromPool() {
    for (int i = 0; i < subNames.size(); ++i) {
        if (!subNamePool[i] || !subNames[i]) continue;
        subNamePool[i] = false;
        subNames[i]->setEnabled(true);
        return subNames[i];
    }
    return nullptr;
}

Ref<Label> HUDScreen::InstantiateSubName() {
    const Ref<SceneObject> made = instantiate(_PrefSubName, &object());
    return made ? made->get<Label>() : nullptr;
}

void HUDScreen::PoolSubName(const Ref<Label>& label) {
    if (const int index = subNames.indexOf(label); index >= 0) {
        subNamePool[index] = true;
        ParkName(*label);
    } else if (const Ref<ZephMainController> battle = ZephMainController::Instance()) {
        ParkName(*label);
        battle->DestroyWhenChangeRoomFor(&label->object());
    } else {
        label->object().destroy();
    }
}

void HUDScreen::ParkName(Label& label) {
    label.setEnabled(false);
    label.object().setParent(&object(), Keep::localPose);
    label.object().setLocalPosition(HUDGameUI::OutScreenPos);
}

// Arrows

void HUDScreen::RegisterRadar(HUDTargetRadar2& target) {
    if (!target._raderObject) target._raderObject = instantiate(_PrefTargetRadarTexture, &object());
    if (!target._raderObject || target._radarTexture) return;
    target._radarTexture = target._raderObject->get<HUDTargetRadarSprite>();
    target._radarTexture->ShowSprite(false);
}

void HUDScreen::RegisterChestRadar(HUDTargetRadar2& target) {
    target._raderObject = instantiate(_PrefChestRadarTexture, &object());
    target._radarTexture = target._raderObject->get<HUDTargetRadarSprite>();
    target._radarTexture->ShowSprite(false);
}

void HUDScreen::UnRegisterRadar(const Ref<HUDTargetRadar2>& target) {
    if (!target) return DebugFight::Log("UnRegisterTarget Target is null");
    const Ref<HUDTargetRadarSprite> sprite = std::exchange(target->_radarTexture, nullptr);
    if (!sprite) return;
    target->_raderObject = nullptr;
    sprite->object().setActive(false);
    sprite->object().destroy();
}

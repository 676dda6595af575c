#include "game/battle/hud/boss/HUDBossHPSelector.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/BossViewHandler.h"
#include "game/battle/hud/boss/BossHPHandler.h"
#include "game/battle/hud/boss/HUDBossBtn.h"
#include "game/battle/hud/boss/HUDBossHPBarSprite.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"

DESCRIBE(HUDBossHPSelector, ("private"), bossBtnPrefab, selectMark, viewHandler, unusedBossBtns, usedBossBtns, npcs)

void HUDBossHPSelector::Init(const Ref<SceneObject>& buttonTemplate, const Ref<SceneObject>& mark,
                             const Ref<BossViewHandler>& handler) {
    bossBtnPrefab = buttonTemplate;
    selectMark = mark;
    viewHandler = handler;
    viewHandler->ChangeTargetEvent += {this, &HUDBossHPSelector::OnChangeTarget};
}

void HUDBossHPSelector::whenStarted() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const Ref<HUDHPBar> bar = battle ? battle->BossHPHandler()->current : nullptr;
    if (bar && bar->_bossHpBarTexture) bar->_bossHpBarTexture->SetSelectorPosition(*this);
}

Ref<HUDBossBtn> HUDBossHPSelector::GetUnusedBossBtn() {
    if (unusedBossBtns.empty()) return nullptr;
    usedBossBtns.add(unusedBossBtns.front());
    unusedBossBtns.removeAt(0);
    return usedBossBtns.back();
}

Ref<HUDBossBtn> HUDBossHPSelector::GetBossBtn() {
    if (const Ref<HUDBossBtn> free = GetUnusedBossBtn()) return free;
    if (usedBossBtns.size() >= MaxButtons) return nullptr;
    const Ref<HUDBossBtn> button = instantiate(bossBtnPrefab, &object())->get<HUDBossBtn>();
    button->object().setLayerOfTree(object().layer());
    button->Init(selectMark, viewHandler);
    return usedBossBtns.add(button);
}

void HUDBossHPSelector::SetTexture(HUDBossBtn& button, const Ref<NPCController>& npc) {
    const int row = Game::MonsterInfo::GetNewMonsterTableKey(npc->CharAttr()->MonsterID());
    const std::string icon = concat("Texture/Icon/", TheTables().mMonsterTable.GetValue(row, "Icon", ""));
    button.userIcon->setTexture(Scene3D::Scene3DInstance()->loader()->GetAsset(icon).as<Texture>());
    button.owner = npc;
    button.object().setActive(true);
    ArrangeButtons();
}

void HUDBossHPSelector::ArrangeButtons() {
    for (int i = 0; i < usedBossBtns.size(); ++i)
        usedBossBtns[i]->object().setLocalPosition({-ButtonSpacing * static_cast<float>(i), 0, 0});
}

void HUDBossHPSelector::Register(const Ref<NPCController>& npc) {
    if (const Ref<HUDBossBtn> button = GetBossBtn()) SetTexture(*button, npc);
    else npcs.add(npc);
}

void HUDBossHPSelector::UnRegister(const Ref<NPCController>& npc) {
    if (npcs.remove(npc)) return;
    if (const Ref<HUDBossBtn> button = ButtonOf(npc)) {
        usedBossBtns.remove(button);
        button->owner = nullptr;
        button->object().setActive(false);
        unusedBossBtns.add(button);
        ArrangeButtons();
    }
    Refresh();
}

void HUDBossHPSelector::Refresh() {
    if (npcs.empty() || unusedBossBtns.empty()) return;
    SetTexture(*GetUnusedBossBtn(), npcs.front());
    npcs.removeAt(0);
}

Ref<HUDBossBtn> HUDBossHPSelector::ButtonOf(const Ref<NPCController>& npc) const {
    const Ref<HUDBossBtn>* found = usedBossBtns.findIf([&](const Ref<HUDBossBtn>& each) { return each->owner == npc; });
    return found ? *found : nullptr;
}

void HUDBossHPSelector::OnChangeTarget(const Ref<NPCController>& npc) {
    const Ref<HUDBossBtn> button = npc ? ButtonOf(npc) : nullptr;
    selectMark->setActive(static_cast<bool>(button));
    if (!button) return;
    selectMark->setParent(&button->object(), Keep::localPose);
    selectMark->setLocalPosition({});
}

/*
 * Builds fighters from records made on the spot and books what hits them by plain arithmetic.
 * `add` registers each dummy with the scene's controller manager and keeps it in `dummies`, the
 * list from which `frame` updates the living. `effect` and `teach` then give a dummy its effects
 * and skills straight from table rows.
 */
#include "tests/support/CombatTest.h"

#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/factory/CharCreateData.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BareScene.h"

List<int> Dummy::damages() const {
    List<int> all;
    for (const InterActiveInfo& info : received)
        if (info.m_Type == InterActType::HIT) all.add(info.m_iDamage);
    return all;
}

bool Dummy::InterAct(InterActiveInfo& info) {
    // Only the copy in the list loses its reference to the attacker; the caller's `info` keeps it.
    if (takesNotes) received.add(info).m_Activer = nullptr;
    // Damage and healing count in one step, with no regard to defence: 1000 health, 300 damage and
    // 50 healing give 750.
    SetHP(numbers().HP() - info.m_iDamage + info.m_iHealHP);
    if (IsDead()) {
        SetCanInterAct(false);
        engine().Reset();
    }
    return true;
}

CombatTest::CombatTest(Ref<Scene3D> (*makeScene)()) {
    if (makeScene) scene = makeScene();
    else scene = SceneObject::create("Control")->add<BareScene>();
    scene->iCtrlManager = make<ICtrlManager>(*scene);
}

Ref<Dummy> CombatTest::add(EICtrlType kind, Vec3 position) {
    const Ref<SceneObject> body = instantiate("Model/Gloam_Imp");
    body->getOrAdd<CharacterAttribute>();
    const Ref<Dummy> dummy = dummies.add(body->add<Dummy>());
    dummy->eICtrlType = kind;
    // Friends and the player's minions are the only kinds on the player's side; any other kind
    // becomes an enemy.
    dummy->SetCamp(kind == EICtrlType::Friend || kind == EICtrlType::PCMinion ? CampType::PcCamp : CampType::EnemyCamp);

    CharCreateData from{.skillIDs = {0, 0, 0, 0}, .EnemyInfo = make<Game::EnemyInfo>()};
    Game::MonsterInfo& profile = *(from.EnemyInfo->m_MonsterInfo = make<Game::MonsterInfo>());
    profile.m_PoseID = 1001;
    profile.m_MinHP = profile.m_MaxHP = 1000;
    profile.m_AD = profile.m_AP = 100;
    dummy->Init(from);
    dummy->numbers().m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxMP, 100);
    dummy->numbers().m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxUC, 10000);
    dummy->PlaceAt(position);
    dummy->SetCanInterAct(true);
    scene->iCtrlManager->AddController(dummy);
    return dummy;
}

Ref<FightEffect> CombatTest::effect(int id, const Ref<Dummy>& owner) {
    const auto made = make<FightEffect>(EffectTable(id), owner);
    made->Init(1, 0);
    return made;
}

Ref<FightSkill> CombatTest::teach(const Ref<Dummy>& owner, List<int> effectIDs, int index) {
    // A skill already at that index is replaced, so teaching twice at index 0 leaves the second
    // one.
    return owner->engine().m_Skills[index] = make<FightSkill>(SkillTable{1, std::move(effectIDs)}, owner, 1, index);
}

Ref<BscFrameData> CombatTest::sweep(float radius) {
    const auto event = make<BscFrameData>();
    event->IP1 = 10;
    event->IP5 = 100;
    event->FP5 = radius;
    return event;
}

void CombatTest::frame(float seconds, Drawing drawing) {
    // The engine's frame comes first, so the dummies update with the clocks already moved on.
    // `runFor` and `runUntil` get here as well, because they call the virtual `frame`.
    GameTest::frame(seconds, drawing);
    for (const Ref<Dummy>& dummy : dummies)
        if (dummy && !dummy->IsDead()) dummy->UpdateComponents();
}

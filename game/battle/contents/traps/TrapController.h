#pragma once
#include "game/battle/characters/controller/CharController.h"

class DungeonRoomObjectData;
class HitFlash;
class TrapInterface;
namespace engine {
class BoxCollider;
class RibbonRenderer;
} // namespace engine

/// A trap or a tower: a fighter that never moves, and has one attack and no AI.
///
/// It strikes on a timer, or when an opponent stands in its trigger box. One whose model has a gun is a tower, and
/// first turns that toward its `Target`. In the lane mode towers are buildings, which look more ruined as they are hit,
/// and collapse. Nothing happens unless the battle's state is `FIGHTING`.
class TrapController : public CharController {
public:
    enum class EAttackMode { None, Auto, Trigger };

    // Set-up. Adding the component takes the trigger box off the object; the rest follows `Init`.

    void Init_() override;
    /// Destroys the settings afterwards.
    void SetData(const Ref<TrapInterface>& settings, const Ref<DungeonRoomObjectData>& record);
    /// These two do nothing for one that can't be attacked.
    void BindHUD();
    void SetBuilding();
    /// The same for the copy of a tower that another device decides about.
    static void SetBuilding(const Ref<::CharAnimation>& animation, const Ref<NetworkRemoteCharacter>& remote);
    /// The object's first box that is a trigger.
    static Ref<BoxCollider> GetTriggerBox(const SceneObject& object);

    EAttackMode eAttackMode() const { return _eAttackMode; }
    void SetAttackMode(EAttackMode mode);
    bool IsBuilding();
    /// Nothing for a plain trap.
    Ref<SceneObject> TowerGun();
    /// The mark of its range on the ground; it may have none.
    Ref<SceneObject> atkRange() const { return _atkRange; }
    void ToggleAttackRange(bool shown);
    void PlayTowerPop();

    bool InterAct(InterActiveInfo& info) override;
    /// It stops acting and blocking at once, and vanishes a little later.
    void DestroyBuilding();

    bool DoAttack() override;
    void OnMotionEnd_(AnimationID ended, AnimationID next) override;
    /// These four raise a `Fault`.
    bool DoSkill(int skillNum) override;
    bool DoDodge() override;
    int GetAttackLoop() const override;
    void OnEventNextMotion_(BscFrameData& event) override;

    float ColliderRadius() override;
    Vec3 FindTargetPosition(IController& seeker) override;
    Vec3 TargetPosition(IController& seeker) override;
    Grid* GetPathFindNearsetGrid(const Grid* start) override;
    Grid* GetPathFindRandomGrid(const Grid* start) override;
    bool TryGetScore(FightingBehavior::ARAM& aram, const Ref<IController>& acter, int& score) override;

    /// A tower's place in its camp's order of defence, and its lane.
    int canBeAttackIndex = 0, roadNumber = 0;
    /// It blocks the way, has a bar and can be destroyed.
    bool canBeAttack = false;
    /// Whom a tower's aim line points at.
    Ref<CharController> TowerCurrentTarget;
    /// In the world.
    Bounds triggerBox;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;

    void Destroy(const InterActiveInfo& info);
    void DestroyBuilding_() { object().setActive(false); }

    // TrapControllerAttacks.cpp
    bool IsReadyToAttack();
    bool IsInTriggerBox(Vec3 position) const;
    void UpdateTimer();
    void UpdateTrigger();
    /// True when the gun points at a target.
    bool Aim(SceneObject& gun);
    void UpdateRangeMarker();
    void UpdateAimLine();
    void CreateAimLine();

    EAttackMode _eAttackMode = EAttackMode::None;
    /// The seconds before a timer starts, and between its attacks.
    float delayTime = 0, perTime = 0;
    /// The seconds spent in that delay, or since the last attack.
    float time = 0;
    bool isTimerRunning = false, hasTriggerBox = false;
    /// The most attacks when triggered, 0 for no limit; and those that have ended.
    int atkCount = 0, count = 0;
    Ref<HitFlash> hitFlash;
    Ref<SceneObject> _atkRange;
    Ref<RibbonRenderer> LineRender;
    Ref<DungeonRoomObjectData> roomObjectData;
};

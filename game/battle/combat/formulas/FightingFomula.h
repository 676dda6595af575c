#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/formulas/DamageData.h"
#include "game/battle/combat/formulas/HitShape.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"

class BscFrameData;
class CharacterAttribute;
class CollisionShape;
class FightEffect;
class GridSystem;

/// The mathematics of a blow: whom it reaches, how much it hurts, and the record that tells the target so. It keeps no
/// state. All arithmetic is in single precision and in a fixed order, since the last digit decides roundings.
///
/// Physical damage, step by step, for a critical blow of value 1000 (magic damage is the same with MR and MRP):
///
///     critical   × (1.5 + (critical damage - the target's resistance to it) / 1000), at least × 1    1500
///     chance     × a random 0.9 to 1.05; say 1                                                       1500
///     armour     × 200 / (200 + armour - penetration): 200 points halve it, 600 leave a quarter       750
///     pose rate  × the percentage that the motion's event gives this blow; say 80                     600
///     rates      × attacker's AtkRate % × target's DefRate % × (100 + target's DamageRate) %           600
///     resist     × (1 - ResistDamageRate) while a boss's resist gauge holds; say 0.3                  420
///
/// Fixed damage takes only the last two steps. The amounts stay fractions until `DamageData::Damage` rounds their sum.
///
/// A motion's event places its area in front of the attacker, in body sizes: `FP1` to the right, `FP2` ahead, turned by
/// `FP3` degrees. With `IP1` 10 it is a sector of radius `FP5` that opens `FP4` degrees to each side; with 11 a strip,
/// `FP4` wide to each side and `FP5` long. A target is hit when its own circle or box touches the area.
class FightingFomula : public GroundTests {
    using Attributes = const CharacterAttribute&;

public:
    using HitShape = ::HitShape;
    using HitCircle = ::HitCircle;
    using HitRect = ::HitRect;
    using HitEmpty = ::HitEmpty;
    /// Several lists of candidates, walked in order.
    using ActorLists = std::initializer_list<const ActorList*>;

    /// The values of an event's `IP1`.
    static constexpr int SectorArea = 10, RectangleArea = 11;

    // Damage (FightingFomula.cpp)

    static float ComputeCRIDamage(int damage, int criDamage, int criDamageResist);
    /// Draws one random number.
    static float ComputeDamage(float damage, float def, int poseRate);
    static float ComputeAtkRate(float damage, int atkRate, int defRate, int damageRate);
    static float DamageResist(float damage, float resistRate) { return (1 - resistRate) * damage; }
    /// These three are never below 0.
    static float ComputeADDamage(Attributes attacker, Attributes defender, int poseRate, bool isCritical, int value,
                                 const DamageInfo& info);
    static float ComputeAPDamage(Attributes attacker, Attributes defender, int poseRate, bool isCritical, int value,
                                 const DamageInfo& info);
    static float ComputeFixDamage(Attributes attacker, Attributes defender, int value);
    /// The amount that an effect stands for: as a rule `value` percent of the attribute with that number. 0 to 3 are
    /// STR, INT, AGI and VIT, 4 is the value itself, 5 AD, 6 AP, 7 the maximum health; the source lists the others.
    static int Compute101TypeValue(int attribute, int value, Attributes source,
                                   const CharacterAttribute* defender = nullptr);
    /// The hundreds of the effect type choose physical (0), magic (1) or fixed damage (2), or resist points (3); the
    /// rest is the attack type. So 102 is ranged magic.
    static void Compute101TypeDamage(Attributes attacker, Attributes defender, int poseRate, bool isCritical, int value,
                                     int effectType, DamageData& data, const DamageInfo& info);
    /// A normal attack.
    static void Compute500Damage(Attributes attacker, Attributes defender, int poseRate, bool isCritical,
                                 DamageData& data, const DamageInfo& info);
    /// Adds what one damage effect does; nothing at pose rate 0.
    static void ComputeSkillDamage(Attributes attacker, Attributes defender, int poseRate, const FightEffect* effect,
                                   bool isCritical, DamageData& data, const DamageInfo& info);
    /// The pose rate of a blow in the lane mode, where blows from afar are weaker.
    static int LongRangePoseRate(int poseRate, Vec3 origin, Vec3 target);
    static int ComputeAdditionDamage(Attributes /*source*/, Attributes /*target*/) { return 1; }
    /// The life steal is in hundredths of a percent.
    static int ComuteHeal(float damage, int lifeSteal) { return roundHalfAway(lifeSteal * damage * 0.0001f); }
    static float GetHitFeedBackSpeed(int weaponType);

    // Hit records (HitRecords.cpp)

    /// The record of a blow, but for its type, which the caller sets.
    static InterActiveInfo ComputeInterActInfo(IController& attacker, IController& defender, const BscFrameData& event,
                                               int damage);
    /// Writes the reaction that the event's `IP2` asks for, if the defender gives way; true when it is also knocked
    /// back.
    static bool GetHitInfluence(InterActiveInfo& hit, IController& attacker, IController& defender,
                                const BscFrameData& event);
    /// The knock-back of an event, in world units; short in the arena.
    static float KnockDistance(const BscFrameData& event, bool inArena);
    /// Marks the number of a hit that met an overwhelming defence of its damage type.
    static void MarkIfResisted(InterActiveInfo& hit, Attributes attacker, Attributes defender);
    static InterActiveInfo ComputeHealInfo(IController& healer, IController& target, const BscFrameData& event);
    /// Writes the one heal that the effect's type stands for.
    static void SetCurePoint(InterActiveInfo& heal, Attributes healer, const FightEffect& effect);
    /// A tick of damage over time.
    static InterActiveInfo DeBuffInfo(const Ref<IController>& attacker, int damage);
    /// A blow that nothing survives.
    static InterActiveInfo DestoryMinionInfo(const Ref<IController>& attacker);

    // Whom an area reaches (HitAreas.cpp). Those hit are appended to `output`, in the candidates' order. Camps aren't
    // looked at, but an actor that is invincible or can't be interacted with is passed over.

    static void SelectTargets(const Ref<SceneObject>& attacker, float bodySize, const BscFrameData& event,
                              const ActorList& candidates, ActorList& output);
    /// The places in the area at which something can stand; its centre when there is none and that lies in the zone.
    static List<Vec3> SelectTargets(const SceneObject& attacker, float bodySize, const BscFrameData& event,
                                    GridSystem& grid, int zone);
    /// In world units, `centreOffset` ahead of the projectile.
    static void SelectTargetsByFlyItem(const SceneObject& projectile, Vec3 forward, float centreOffset, int rangeType,
                                       float angleOrWidth, float radiusOrHeight, ActorLists candidates,
                                       ActorList& output);
    /// The radius is the length of `extend`. `resetTargetShape` makes the player's hero a circle again, for good.
    static void CollectTargetByCircle_NoGC(Vec3 center, Vec3 forward, Vec3 extend, float halfAngle,
                                           const ActorList& candidates, ActorList& output, bool resetTargetShape);
    static ActorList CollectTargetByCircle(Vec3 center, Vec3 forward, Vec3 extend, float halfAngle,
                                           bool useFlyitemCollider, ActorLists candidates);
    /// Whether the actor touches the circle, whatever its state. Here the height of a round actor counts.
    static bool CollectTargetByCircle(Vec3 center, float radius, IController& actor);
    /// The strip reaches `extend.x` to each side and `extend.z` ahead.
    static void CollectTargetBySquare_NoGC(Vec3 center, Vec3 forward, Vec3 extend, const ActorList& candidates,
                                           ActorList& output);
    static ActorList CollectTargetBySquare(Vec3 center, Vec3 forward, Vec3 extend, bool useFlyitemCollider,
                                           ActorLists candidates);

    // Geometry (HitShape.cpp)

    /// What AIs are warned of: the event's area, at least `min` across and then `add` larger.
    static HitShape CreateHitShape(Vec3 center, Vec3 forward, Vec3 right, float bodySize, const BscFrameData& event,
                                   float min, float add);
    static HitShape CreateFlyItemHitShape(Vec3 center, Vec3 forward, const BscFrameData& event, float min, float add);
    /// In these a half angle of exactly 180 or 360 is a whole circle.
    static bool SectorToCircle(Vec3 forward, Vec3 center, float radius, float halfAngle, Vec3 circle,
                               float circleRadius);
    static bool SectorToRectangle(Vec3 forward, Vec3 center, float radius, float halfAngle, const Rectangle& box);
    static bool SectorToRectangle(Vec3 forward, Vec3 center, float radius, float halfAngle, const CollisionShape& box);
    static bool intersection(const Rectangle& box, const CollisionShape& shape);
    /// Clockwise, seen from above.
    static Vec3 Turned(Vec3 direction, float yawDegrees) { return Quat::aroundAxis(Vec3::up, yawDegrees) * direction; }
    /// The middle of an event's area, on the ground.
    static Vec3 AreaCenter(Vec3 position, Vec3 forward, Vec3 right, float bodySize, const BscFrameData& event);
};

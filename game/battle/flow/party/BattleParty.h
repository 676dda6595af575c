#pragma once
#include "game/battle/characters/actors/ActorTypes.h"

#include <array>

class Hero;
class ICtrlManager;
class PCController;
class SmoothFollow;
class ZephMainController;

/// What `ZephMainController` remembers about the heroes of a battle. The heroes themselves are in the register of
/// actors, and the one that the player steers is always slot 0 of `PlayerTeam`: to switch heroes is to swap two slots.
///
/// A hero is made switched off, and is first seen when it plays its entrance. In a stage the others of the team wait
/// outside the field; in fights between teams all are on it. A dead hero keeps its slot. The sources beside this header
/// hold the controller's operations:
///
///     Teams       making the heroes of both sides, with their bars and portraits
///     Places      where they stand at the start of the modes that have a ground of their own
///     Switching   taps on portraits, the takeover after a death, and calling the hired hero in
///     Forms       a hero that turns into another
///     Revival     deaths, and the ways back
///     AI          who fights by itself
class BattleParty : public Object {
public:
    using Forms = List<Ref<PCController>>;

    /// In the modes in which heroes revive, each death waits this much longer than the last.
    static constexpr float revivalSecondsPerDeath = 5;

    // What a guest's side of a battle on two devices does alike

    /// The team's member in that slot.
    static Ref<PCController> HeroAt(const ActorList& team, int slot);
    /// Makes a hero, switched off, in the next slot of its team; so one that couldn't be made leaves no gap.
    static Ref<PCController> Enlist(ICtrlManager& actors, const Ref<Hero>& source, EICtrlType kind, CampType camp);
    /// Gives one that was made elsewhere its slot.
    static void Enlist(ICtrlManager& actors, const Ref<PCController>& hero);
    /// Fills its gauges, and lets the other side find it again.
    static void RestoreToLife(ICtrlManager& actors, const Ref<PCController>& hero);
    /// The same, and it gets up at that place.
    static void ReviveAt(ICtrlManager& actors, const Ref<PCController>& hero, Vec3 place);
    /// Moves the camera to the hero who has taken over from a fallen one, unless it rides on something, or is showing
    /// something: then it comes back to the hero by itself, and a lesson or a chest may wait for that.
    static void GlideTo(SmoothFollow& rig, PCController& hero);

    /// Gives the player the controls back that a wait for the hero's return took away.
    static void EndWatching(ZephMainController& battle);

    /// The places of the rune mine are handed out in turn, first to the team and then to those who revive.
    int NextMinePlace(CampType side);
    /// The hero with the forms that it can take, in the order in which it takes them; nullptr for one without.
    const Forms* GetExchangeList(const IController& character) const;

    /// A light that goes with the player's hero.
    Ref<SceneObject> ProjectorLight;
    /// False while a camera focus holds the battle still.
    bool canChangePC = true;
    bool IsChangingFriendAI = false;
    List<Forms> exchangeMap;
    /// By `EAutoAIEnable`.
    std::array<bool, 3> autoAIEnables{true, true, false};
    int RunePlayerPosIndex = 0, RuneEnemyPosIndex = 0;

    /// The row of the table "ResumeChance" by which the opposing leader decides whether to revive at once.
    int resumeBehavior = 0;
    /// The red screen is shown.
    bool lowHPAction = false;
    /// On the scaled clock.
    double lowHPVoiceReadyTime = 0;
};

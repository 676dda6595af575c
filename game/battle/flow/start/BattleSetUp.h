#pragma once
#include "game/foundation/Engine.h"

class ZephMainController;

/// Builds the battle behind its loading page: the HUD and the drops at once, and all the rest a step a frame, so that
/// the page's bar keeps moving.
///
/// The mode's rules come first, then the heroes, with what a checkpoint or an expedition has left of them. Entering the
/// first room writes a new checkpoint, so the old one has to have been read by then. The lessons come last. On two
/// devices no hero is made before both have their ground. Monsters are none of its business: the rounds bring them.
class BattleSetUp : public Object {
public:
    explicit BattleSetUp(ZephMainController& battle);

    void InitHUD();
    void InitDrops();
    /// Offers automatic play where the level and the player's progress allow it.
    void TurnOnLevelOptionButton_Auto();
    /// From the end of the preload until the page waits for the player.
    Routine SmoothInit();
    /// Comes while the loading page still covers the battle.
    Action onBuilt;
    /// One step of the last fifth of the bar; false when it is full.
    bool AdvanceBar();

private:
    /// A little more than the steps of this class and of the first room together.
    static constexpr int SmoothInitCount = 47;

    /// Advances the bar and lets a frame be drawn.
    Wait Step();
    Routine SInitGameUI();
    Routine InitDungeon_();
    Routine FirstGoToRoom(std::string roomID, std::string exitID);
    Routine InitDungeon3_();
    void CreateRules();
    void SetUpTeamsOnTheHUD();
    void RestoreHeroes();
    void CreateLeaderArrow();
    void ChooseSpeed();
    void InitTutorial_();
    void SetTableData();

    Ref<ZephMainController> battle;
    int smoothInitProgress = 0;
};

#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class UILevel;

/// One chapter of the campaign map: the root of a template in "UILocal/Prefabs/StageMap/".
///
/// `Init` deals the chapter's levels out to the nodes along the path, and shows each as cleared, open or locked. After
/// a first clear it presents the level that has opened: the path lights up dot by dot, the lock breaks, and the arrow
/// appears. Meanwhile `Shield` takes all taps; it goes with the chapter, so it can never be left behind.
class UIBattleStageInfo : public Component {
public:
    /// A `LevelID` other than 0 is marked with a finger, in place of the arrow.
    void Init(bool showbreakSFX, int LevelID);
    /// For a player whose level has risen while the map was hidden.
    void RefreshLocks();
    /// The chapter's levels in the order of the path.
    List<int> sortLevelData() const;

    int StageID = 0;
    /// In the order of the path.
    List<Ref<UILevel>> LevelList;
    Ref<SceneObject> Shield;
    std::string openLinesprite = "ID_UI_p177_a";

    /// Set it before `Init`.
    Ref<CUIWindow> uiwindow;
    /// The last node that is open and not yet cleared.
    Ref<UILevel> LastLevel;

private:
    static const Type description;

    bool TakesALevel(const UILevel& node) const;
    void DealLevels(int targetLevelID);
    void NameNode(UILevel& node, int levelID);
    // These say whether the node is open.
    bool ShowLevelNode(const Ref<UILevel>& node);
    bool ShowChapterPoint(const Ref<UILevel>& node);
    bool IsNextToPlay(const UILevel& node) const;
    void battleLevelOpen(const Ref<UILevel>& node);
    void battleCPOpen(const Ref<UILevel>& node);
    void LightPath(bool showbreak);
    void OnTutorialTarget();

    Routine showpass();
    void showBreakLevel(const Ref<UILevel>& node);
    void showBreakCP(const Ref<UILevel>& node);
    Routine showArrow(Ref<UILevel> node, float delaySeconds);

    Game::BattleType stagetype = Game::BattleType::Normal;
    /// The places in `LevelList` of the nodes that have a level.
    List<int> levelcount;
    /// The path is lit up to the first of these places, and lights up from there to the second.
    int oldcount = 0, newcount = 0;
    Ref<SceneObject> arrow;
    /// A tutorial points at one of the nodes.
    bool newguide = false;
};

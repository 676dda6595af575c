#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class ItemSlot;

/// A node of a stage map: a level, a chapter point, or a dot of the path between them. The screen that holds it gives
/// it its level and its looks; a tap opens the level's pop-up.
class UILevel : public Component {
public:
    enum class LevelType { Line = -2, CP = -1, Level = 0 };

    /// Builds its parts from a node's template, for a node that comes without them.
    void setUP(const Ref<SceneObject>& nodeTemplate);
    void SetClickable(bool clickable);
    /// Tells the player why a level can't be entered yet.
    static void AlertLocked(int levelID);
    /// 0 to 3 of them, arranged about the middle. Once.
    void ShowStars(int rank);

    int LevelID = 0;
    LevelType Type = LevelType::Level;
    /// The window that holds it, which hides for the pop-up.
    Ref<CUIWindow> ui;
    /// Runs when the player goes back from the pop-up.
    Action action;

    Ref<Button> LevelBtn;
    Ref<Label> Levelcontent;
    Ref<ItemSlot> itemslot;
    /// The left, the right and the middle one.
    List<Ref<SceneObject>> RankStar;
    Ref<Sprite> LineSprite;
    Ref<SceneObject> breakSFX, closeSFX, loopSFX;
    Ref<SceneObject> CPcloseSprite, CPopenSprite, CPBreakSFX, CPopenSFX;

private:
    static const engine::Type description;

    void whenCreated() override;
    void whenStarted() override;

    void OnTouch();
    bool CheckHeroes() const;
};

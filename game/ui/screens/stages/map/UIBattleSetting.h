#pragma once
#include "game/data/BattleType.h"
#include "game/ui/framework/CUIWindow.h"

/// The campaign's map. It shows one chapter at a time, a `UIBattleStageInfo` with its `UIBattleStarReward`, and has the
/// tabs, the arrows and the list that lead to the others.
///
/// Stage 1001 is the first normal chapter and 1002 the second; the elite ones lie 100 higher, and a chapter's levels
/// add two digits (100101). A chapter opens when the level in its "LevelIDset" has been cleared.
class UIBattleSetting : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIBattle";

    void Initialize() override;
    bool OnUndo() override;

    /// These show the newest chapter.
    void OpenNormalBattleUI();
    void OpenEliteBattleUI();
    /// Shows the chapter of a level; a stage's id will do too. The flags mark the level, present the level that has
    /// just opened, and slide in from the left. A chapter above the player's level is refused with an alert.
    void setBattleUI(int levelID, bool showTargetSfx = false, bool showbreakSFX = false, bool Left = false);

    /// What a tab does, and how the tabs look.
    void checkStageType(Game::BattleType type);
    void updateBattleType(Game::BattleType type);
    void OnGuildBtn();

    /// 0 to 99, in the numerals of the player's language.
    static std::string GetChineseNumber(int number);

    Game::BattleType Type = Game::BattleType::Normal;
    int StageID = 0;
    /// The chapter on show.
    Ref<SceneObject> PreStage;

    Ref<Label> StageTitle;
    Ref<Toggle> NormalBtn, EliteBtn, GuildBtn;
    Ref<Button> LeftBtn, RightBtn, SelectLevelBtn, DragonSoulBtn;
    Ref<SceneObject> Window, EliteFrame, lb_RuvoCardInfo;

private:
    static const engine::Type description;

    void SetUpTabs();
    void ShowNewest(int newestLevelID);
    void ReplaceMap(const Ref<SceneObject>& mapTemplate, bool fromLeft);
    void AddStarReward();
    void OpenChapterList();
    List<int> ChaptersToList() const;

    /// The next chapter takes the place of this one without sliding.
    bool first = true;
};

#include "game/ui/screens/pvp/lanes/UIAramStoryMode.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/pvp/AramManger.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIBattleAramSlot, _main_Icon, _Normal_UI, _Clear_UI, _Limit_UI, _Level_Name, _Limit_Label, ("private"),
         _levelID, picture)
DESCRIBE(UIAramStoryMode, scrollview, _grid)

void UIBattleAramSlot::SettingsUI(int levelID) {
    const TableRow level = TheTables().mLevelTable.Row(levelID);
    const bool isCleared = ThePlayer().GetStageRecordData(levelID, "Clear") > 0;
    const bool isLocked = !isCleared && !ThePlayer().IsLevelOpen(levelID);
    _levelID = levelID;
    _Clear_UI->setActive(isCleared);
    _Limit_UI->setActive(isLocked);
    _Normal_UI->setActive(!isCleared && !isLocked);
    _Level_Name->setKey(level.Get("LevelNameID", ""));
    _Limit_Label->setText(formatText(Translations::text("LaneLocked"), level.Get("TeamLevel", 0)));
    HeroViews::ShowPicture(picture, concat("S_", levelID), *_main_Icon);

    object().get<Button>()->onClick.set({this, [this, isLocked] {
                                             if (!isLocked) ChooseTeam();
                                         }});
    NewGuideButton::AddNewGuideButton(object(), "Button", concat(levelID), "Story");
}

void UIBattleAramSlot::ChooseTeam() const {
    const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage);
    if (!team) return;
    const int teamIndex = TheTables().mLevelTable.GetValue(_levelID, "Team", 0);
    const auto enter = [levelID = _levelID, teamIndex] {
        BattleInfo& session = *BattleInfo::Instance();
        session.teamGroupID = teamIndex;
        session.LevelPower = BattleInfo::getLevelPower(levelID);
        session.EnterInstance(levelID, [] { BattleInfo::ToFightingScene(); });
    };
    team->levelID = _levelID;
    team->Init(teamIndex, 0, {this, enter}, UITeam::UIType::ARAMEnterFight);
}

void UIAramStoryMode::Initialize() {
    constexpr int cardsInView = 3;
    constexpr float cardWidth = 292;
    const List<int> levels = AramManger::GetLevelList();
    _grid->Show<UIBattleAramSlot>(levels.size(), [&](UIBattleAramSlot& card, int i) { card.SettingsUI(levels[i]); });
    scrollview->setEnabled(levels.size() > cardsInView);

    // The next level to play stands in the middle.
    List<int> fresh = AramManger::GetOpenList();
    fresh.removeIf([](int levelID) { return The<PlayerStages>().GetStageRecord(levelID) != nullptr; });
    if (fresh.empty()) return;
    const int cardsBefore = std::min(levels.indexOf(std::ranges::min(fresh)) - 1, levels.size() - cardsInView);
    SceneObject& view = scrollview->object();
    if (cardsBefore > 0) SpringMover::send(view, view.localPosition() - Vec3::right * cardWidth * cardsBefore);
}

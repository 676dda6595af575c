#include "game/devtools/panels/UIPrell.h"

#include "engine/widgets/Widgets.h"
#include "game/model/battle/BattleInfo.h"

DESCRIBE(UIPrell, Levels, firstLevelID, trialTeam)

void UIPrell::Initialize() {
    for (int levelID = firstLevelID; const Ref<Button>& button : Levels) {
        button->object().getBelow<Label>()->setText(concat(levelID));
        button->onClick += {this, [this, id = levelID++] { Enter(id); }};
    }
}

// The team changes only for a battle that really begins. By then the last one has been rated against the level, so the
// session prepares once more.
void UIPrell::Enter(int levelID) const {
    const auto toBattle = [levelID, team = trialTeam] {
        BattleInfo::Instance()->teamGroupID = team;
        BattleInfo::Instance()->Enter(levelID, [] { BattleInfo::ToFightingScene(true); });
    };
    BattleInfo::Instance()->EnterInstance(levelID, {nullptr, toBattle}, false);
}

#include "game/devtools/panels/UIPrell.h"

#include "engine/widgets/Widgets.h"
#include "game/model/battle/BattleInfo.h"

DESCRIBE(UIPrell, Levels)

void UIPrell::Initialize() {
    for (int levelID = firstLevelID; const Ref<Button>& button : Levels) {
        button->object().getBelow<Label>()->setText(concat(levelID));
        button->onClick += {this, [id = levelID++] { Enter(id); }};
    }
}

// The team changes only for a battle that really begins.
void UIPrell::Enter(int levelID) {
    const auto toBattle = [] {
        BattleInfo::Instance()->teamGroupID = trialTeam;
        BattleInfo::ToFightingScene(true);
    };
    BattleInfo::Instance()->EnterInstance(levelID, toBattle, false);
}

#include "game/ui/screens/pvp/formation/UIFormationLoading.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/Formation.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/ui/screens/pvp/formation/UIFormationPVPHero.h"

DESCRIBE(UIFormationLoading, playerName, playerGuild, playerProgress, enemyName, enemyGuild, enemyProgress, players,
         enemys)

void UIFormationLoading::whenStarted() {
    const BattleInfo& session = *BattleInfo::Instance();
    playerName->setText(ThePlayer().Username());
    playerGuild->setText(ThePlayer().GuildInformation->GuildInfor->guildname);
    enemyName->setText(session._enemyName);
    enemyGuild->setText(session._guildName);

    const Ref<ZephMainController> battle = ZephMainController::Instance();
    for (int slot = 0; slot < players.size(); ++slot) {
        const Ref<Formation> ours = ThePlayer().FormationPVPInfor->GetFormation(slot + 1);
        const Ref<Formation> theirs = session.eAllHero.valueOr(slot);
        players[slot]->Setting(ours);
        enemys[slot]->Setting(theirs);
        if (!battle) continue;
        battle->pFormationType[slot] = ours->type;
        battle->eFormationType[slot] = theirs ? theirs->type : FormationType::None;
    }
}

void UIFormationLoading::whenDestroyed() {
    if (const Ref<BattleInfo> session = BattleInfo::Instance()) session->eAllHero.clear();
}

void UIFormationLoading::onLoadProgress(int progress, int count) {
    const int percent = progress * 100 / std::max(count, 1);
    playerProgress->setText(concat(std::min(percent + percent / 4, 100), "%"));
    enemyProgress->setText(concat(std::min(percent, 100), "%"));
}

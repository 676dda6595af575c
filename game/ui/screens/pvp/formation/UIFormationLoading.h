#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/pages/TeamLoadingScreen.h"

class UIFormationPVPHero;

/// Both sides' formations in the order of the battle, while that loads. It also tells the battle their types.
class UIFormationLoading : public TeamLoadingScreen {
public:
    /// The player's side runs a quarter ahead of the truth.
    void onLoadProgress(int progress, int count) override;

    Ref<Label> playerName, playerGuild, playerProgress, enemyName, enemyGuild, enemyProgress;
    List<Ref<UIFormationPVPHero>> players, enemys;

private:
    static const Type description;

    void whenStarted() override;
    void whenDestroyed() override;
};

#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class UIBossStamina;
struct WorldBossData;

/// The world boss as it stood when the window opened, or when its present state began: its health and state, the
/// player's damage and the guild's, and the way into the fight. It has a row of balances of its own, with the boss's
/// stamina in place of the usual one.
class UIBossMain : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIBossMain";

    /// Fills the bar, in green, amber or red by thirds.
    static void ShowHealth(Sprite& bar, std::int64_t health, std::int64_t fullHealth);
    /// Never 100 for a boss that is hurt, nor 0 for one that lives.
    static int ShownPercent(std::int64_t health, std::int64_t fullHealth);

    void Initialize() override;
    void RefreshUI() override;

    Ref<Button> AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn;
    Ref<Button> rewardBtn, ruleBtn, leaderBoardBtn, fightButton;
    Ref<Label> Coin, Gem, Stamina, GuildDamageLabel, guildRank, bossNameLabel, bossHPLabel, finalAttackLabel;
    /// The countdowns of the four states, and that of the stage.
    Ref<Label> remainTime, BossDeadTimeLabel, nextNewBossTimeLabel, nextBossTimeLabel, BossEndTimeLabel;
    Ref<SceneObject> gameObnjectBossAlive, gameObnjectBossDead, gameObnjectBossNext, gameObnjectBossLeave, bossParticle;
    List<Ref<Sprite>> BestDamageSpriteArray, GuildDamageSpriteArray;
    Ref<Sprite> bossHPSprite;
    Ref<Picture> bossTexture;

private:
    static const Type description;

    void updateTime() override;
    void SetUpBalances();
    void RefreshBalances();
    void ShowStaminaInfo();
    void ShowBoss(const WorldBossData& boss);
    void OpenTeam();

    Ref<UIBossStamina> StaminaInfoWindow;
    bool m_awaitsEnd = false; ///< of the boss's present state
};

/// The boss's rules, which its template holds.
class UIBossExplan : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIBossExplan";

private:
    static const Type description;
};

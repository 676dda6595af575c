#include "game/ui/screens/trials/boss/UIBossMain.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/EndsInText.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/special/WorldBossManager.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/menu/topbar/BalanceBar.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/trials/boss/BossStaminaWindows.h"
#include "game/ui/screens/trials/boss/UIBossReward.h"

DESCRIBE(UIBossMain, AddCoinBtn, AddGemBtn, AddStaminaBtn, ShowStaminaInfoBtn, rewardBtn, ruleBtn, leaderBoardBtn,
         fightButton, Coin, Gem, Stamina, GuildDamageLabel, guildRank, bossNameLabel, bossHPLabel, finalAttackLabel,
         remainTime, BossDeadTimeLabel, nextNewBossTimeLabel, nextBossTimeLabel, BossEndTimeLabel, gameObnjectBossAlive,
         gameObnjectBossDead, gameObnjectBossNext, gameObnjectBossLeave, bossParticle, BestDamageSpriteArray,
         GuildDamageSpriteArray, bossHPSprite, bossTexture, ("private"), StaminaInfoWindow, m_awaitsEnd)
DESCRIBE(UIBossExplan)

namespace {

WorldBossManager& TheBoss() { return *ThePlayer().worldBossManager; }

const ScreenPlug worldBossPlug(ScreenLinks::WorldBoss,
                               [](const Action& onLoaded) { TheBoss().GetWorldBoss(onLoaded); });

/// With leading zeros; all nines when there are too few digits.
void ShowDigits(const List<Ref<Sprite>>& sprites, std::int64_t number) {
    std::string digits = concat(std::max<std::int64_t>(number, 0));
    if (std::ssize(digits) > sprites.size()) digits.assign(sprites.size(), '9');
    digits.insert(0, sprites.size() - digits.size(), '0');
    for (int i = 0; i < sprites.size(); ++i) sprites[i]->setSprite(concat("ID_UI_p232_ARAM_", digits[i]));
}

} // namespace

void UIBossMain::ShowHealth(Sprite& bar, std::int64_t health, std::int64_t fullHealth) {
    constexpr Color green{0, 1, 0, 1}, amber{1, 190 / 255.f, 0, 1}, red{1, 0, 0, 1};
    const double percent = fullHealth > 0 ? 100.0 * health / fullHealth : 0;
    bar.setFill(clamp01(static_cast<float>(percent / 100)));
    bar.setColor(percent > 66 ? green : percent > 33 ? amber : red);
}

int UIBossMain::ShownPercent(std::int64_t health, std::int64_t fullHealth) {
    if (health <= 0 || fullHealth <= 0) return 0;
    return health >= fullHealth ? 100 : std::clamp(roundHalfAway(100.0 * health / fullHealth), 1, 99);
}

void UIBossMain::Initialize() {
    SetUpBalances();
    rewardBtn->onClick += [] { TheWindows().ShowWindow<UIBossReward>(ShowWindowParam::eMask); };
    ruleBtn->onClick += [] { TheWindows().ShowWindow<UIBossExplan>(ShowWindowParam::ePage); };
    leaderBoardBtn->onClick += [] { CUIManager::ShowWindowByType(UIWindowType::Ranking); };
    fightButton->onClick += {this, &UIBossMain::OpenTeam};
    RefreshUI();
}

void UIBossMain::SetUpBalances() {
    The<PlayerResources>().fnUpdateBossUI += {this, &UIBossMain::RefreshBalances};
    ThePlayer().fnUpdateUI += {this, &UIBossMain::RefreshBalances};
    AddCoinBtn->onClick += [] { ScreenLinks::GoldExchange.OpenOnce(ShowWindowParam::eFramedPage); };
    AddGemBtn->onClick += [] { CUIManager::ShowWindowByType(UIWindowType::Store); };
    AddStaminaBtn->onClick += [] {
        if (const auto dialog = TheWindows().ShowWindow<UIBuyBossStaminaDialog>(ShowWindowParam::ePage)) dialog->Init();
    };
    ShowStaminaInfoBtn->onPress += {this, &UIBossMain::ShowStaminaInfo};
    ShowStaminaInfoBtn->onRelease += {this, [this] {
                                          if (StaminaInfoWindow) StaminaInfoWindow->OnUndo();
                                      }};
}

void UIBossMain::ShowStaminaInfo() {
    if (!StaminaInfoWindow) StaminaInfoWindow = UIBossStamina::Hang(*this, *AddStaminaBtn, false);
}

void UIBossMain::RefreshBalances() {
    Player& player = ThePlayer();
    Coin->setText(concat(player.Coin()));
    Gem->setText(concat(player.Gem()));
    Stamina->setText(BalanceBar::StaminaText(The<PlayerResources>().noUpdateBossStamina(),
                                             TheTables().GetSettingInt("MaxWorldBossStamina")));
}

void UIBossMain::RefreshUI() {
    const WorldBossRecord& record = *TheBoss().BossRecord;
    ShowDigits(BestDamageSpriteArray, record.Damage);
    ShowDigits(GuildDamageSpriteArray, record.GuildDamage);
    guildRank->setText(record.GuildRank > 0 ? concat(record.GuildRank) : "–");
    GuildDamageLabel->setKey(ThePlayer().NowGuildID() != 0 ? "UI321003" : "UI20722");
    ShowBoss(*TheBoss().BossData);
    updateTime();
}

void UIBossMain::ShowBoss(const WorldBossData& boss) {
    using enum WorldBossData::State;
    bossTexture->setTexture(boss.Portrait());
    bossTexture->setColor(boss.BossStage == Live ? Color::white : Color{0.35f, 0.35f, 0.45f, 1});
    bossNameLabel->setText(boss.Name());
    ShowHealth(*bossHPSprite, boss.BossHP, boss.BossAllHP);
    bossHPLabel->setText(concat(ShownPercent(boss.BossHP, boss.BossAllHP), '%'));

    bossParticle->setActive(boss.BossStage == Live);
    gameObnjectBossDead->setActive(boss.BossStage == Revive);
    gameObnjectBossNext->setActive(boss.BossStage == NextBoss);
    gameObnjectBossLeave->setActive(boss.BossStage == Escape);
    gameObnjectBossAlive->setActive(!List{Revive, NextBoss, Escape}.contains(boss.BossStage));
    finalAttackLabel->setText(boss.Killer);
    BossEndTimeLabel->object().parent()->setActive(boss.BossStage != NextBoss);
}

void UIBossMain::updateTime() {
    const WorldBossData& boss = *TheBoss().BossData;
    const TimeSpan stateLeft = ServerClock::UntilUtc(boss.BossTime),
                   stageLeft = ServerClock::UntilUtc(boss.StageEndTime);
    fightButton->setUsable(TheBoss().IsBossLive() && stateLeft > TimeSpan());
    for (const Ref<Label>& countdown : {remainTime, BossDeadTimeLabel, nextNewBossTimeLabel, nextBossTimeLabel})
        countdown->setText(EndsInClockText(stateLeft));
    BossEndTimeLabel->setText(stageLeft.days() < 1 ? EndsInClockText(stageLeft)
                                                   : concat(stageLeft.days(), Translations::text("UI160008")));
    RefreshBalances();
    // The server decides what follows.
    if (ServerClock::HasJustEnded(stateLeft, m_awaitsEnd))
        TheBoss().GetWorldBoss(WhileConnecting({this, &UIBossMain::RefreshUI}));
}

void UIBossMain::OpenTeam() {
    const auto start = [] { TheBoss().EnterWorldBoss(TheBoss().BossData->StageID, {}); };
    if (const Ref<UITeam> team = TheWindows().ShowWindow<UITeam>(ShowWindowParam::ePage))
        team->Init(BattleInfo::worldBossTeam, 0, start, UITeam::UIType::WorldBoss);
}

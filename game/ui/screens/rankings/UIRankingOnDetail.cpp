#include "game/ui/screens/rankings/UIRankingOnDetail.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/heroes/Hero.h"
#include "game/model/rankings/RankBlock.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIRankingOnDetail, Plate, L_GuildName, L_Score, L_Scoring, L_Rank, L_Ranking, _HeroList)

void UIRankingOnDetail::SetPlayer(const RankBlock& row, RankTitles titles) {
    Plate->Show(row.m_sPlayerName, row.m_iPlayerLevel, row.m_IconName);
    const std::string guild = ShownGuildName(row.m_GuildName);
    L_GuildName->setText(guild.empty() ? Translations::text("UI20722") : Translations::text("UI140002") + guild);
    L_Rank->setText(titles.RankTitle());
    L_Ranking->setText(FillText("UI140001", {{"%rank", row.m_iRank}}));
    L_Score->setText(row.m_iScore == 0 ? "" : titles.ScoreTitle());
    L_Scoring->setText(row.m_iScore == 0 ? "" : concat(row.m_iScore));
}

void UIRankingOnDetail::SetHero(const List<Ref<Hero>>& heroes) {
    for (int cell = 0; cell < std::min(heroes.size(), _HeroList.size()); ++cell) {
        const Ref<Hero> hero = heroes[cell];
        hero->RefreshPower();
        _HeroList[cell]->object().setActive(true);
        _HeroList[cell]->Init(hero, {nullptr, [hero] { UIHeroData::ShowStranger(hero); }}, UIHeroIcon::Type::eNormal);
    }
}

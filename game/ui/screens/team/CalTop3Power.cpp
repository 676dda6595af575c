#include "game/ui/screens/team/CalTop3Power.h"

#include "engine/widgets/Widgets.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroup.h"
#include "game/model/player/Player.h"

DESCRIBE(CalTop3Power, teamPowerLabel, CalTop3)

int CalTop3Power::Total() {
    List<Ref<Hero>> heroes = ThePlayer().Heros->GetActiveHeroLists();
    std::ranges::sort(heroes, std::greater(), [](const Ref<Hero>& hero) { return hero->Power(); });
    int power = 0;
    for (int i = 0; i < std::min(heroes.size(), HeroGroup::GROUP_SIZE); ++i)
        power += heroes[i]->Power() + heroes.front()->GetOtherAddPower();
    return power;
}

void CalTop3Power::CalTop3() { teamPowerLabel->setText(concat(Translations::text("UI230050"), Total())); }

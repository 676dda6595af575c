#include "game/model/pvp/Formation.h"

#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/net/CJsonValue.h"

namespace {

Ref<Hero> OwnHeroAt(const List<int>& heroIDs, int place) {
    return heroIDs.hasIndex(place) ? ThePlayer().GetHeroByID(heroIDs[place]) : nullptr;
}

Ref<Hero> OpponentsHero(const CJsonValue& entry, std::string_view key) {
    if (!entry[key].isMap()) return nullptr;
    const auto hero = make<Hero>(entry[key].map());
    BattleInfo::Instance()->SetEnemyHeroOtherParameter(*hero);
    return hero;
}

} // namespace

Formation::Formation(FormationType type, const List<int>& heroIDs)
    : type(type), isOpponents(false), mainHero(OwnHeroAt(heroIDs, 0)),
      supporters{OwnHeroAt(heroIDs, 1), OwnHeroAt(heroIDs, 2)} {}

Formation::Formation(const CJsonValue& entry)
    : type(static_cast<FormationType>(entry.Get<int>("Formation"))), isOpponents(true),
      mainHero(OpponentsHero(entry, "Hero")), supporters{OpponentsHero(entry, "Sup1"), OpponentsHero(entry, "Sup2")} {}

int Formation::PowerOf(Hero& hero) {
    hero.RefreshPower();
    return hero.FullPower();
}

void Formation::ComputeBonus() const {
    TheTables().GetFormationAttribute(mainHero, supporters[0], supporters[1], static_cast<int>(type), isOpponents);
}

Ref<Hero> Formation::MakeFighter() const {
    ComputeBonus();
    const auto fighter = make<Hero>(*mainHero);
    fighter->RefreshPower();
    if (isOpponents) BattleInfo::Instance()->SetEnemyHeroOtherParameter(*fighter, true);
    else fighter->GetOtherAddAttrbute(true);
    return fighter;
}

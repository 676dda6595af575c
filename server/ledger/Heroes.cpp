#include "server/Ledger.h"
#include "server/Tables.h"

namespace server {

namespace {

constexpr int skillCount = 4, talentCount = 4, slotCount = 6;

/// A hero knows its skins, whichever of them came first.
void listSkins(Call& call, int heroId) {
    ValueList skins;
    for (const auto& [key, entry] : partOf(call, "heroes").entries())
        if (const int id = valueAs<int>(entry["heroID"]); id != heroId && mainHeroOf(id) == heroId) skins.add(id);
    heroOf(call, heroId)["skinstate"] = skins;
}

} // namespace

int mainHeroOf(int heroId) { return tables().mHeroTable.GetValue(heroId, "HeroDataMainID", 0); }

bool ownsHero(Call& call, int heroId) { return partOf(call, "heroes").has(concat(heroId)); }

Sheet heroOf(Call& call, int heroId) {
    if (!ownsHero(call, heroId)) refuse(notAllowed);
    return partOf(call, "heroes").section(concat(heroId));
}

bool addHero(Call& call, int heroId) {
    if (!tables().mHeroTable.HasKey(heroId)) throw Fault(concat("There is no hero ", heroId, "."));
    if (ownsHero(call, heroId)) return false;
    partOf(call, "heroes")[concat(heroId)] = ValueMap{{"heroID", heroId},
                                                      {"level", 1},
                                                      {"exp", 0},
                                                      {"rank", 1},
                                                      {"star", tables().mHeroTable.GetValue(heroId, "HeroDataStar", 1)},
                                                      {"skillLevel", ValueList(skillCount, 1)},
                                                      {"equipment", ValueList(slotCount, false)},
                                                      {"equipmentExp", ValueList(slotCount, 0)},
                                                      {"parts", ValueList(slotCount, "0")},
                                                      {"partsLevel", ValueList(slotCount, 0)},
                                                      {"hadwings", ValueList()},
                                                      {"nowwing", 0},
                                                      {"nowskin", 0},
                                                      {"skinstate", ValueList()},
                                                      {"talent", ValueList(talentCount, 0)}};
    if (ownsHero(call, mainHeroOf(heroId))) listSkins(call, mainHeroOf(heroId));
    return true;
}

int heroLevelCap(Call& call) { return tables().mUserLevelTable.GetValue(playerLevel(call), "HeroMaxLevel", 0); }

void giveHeroExp(Call& call, int heroId, std::int64_t exp) {
    const auto expToLeave = [](int level) { return tables().mHeroExpTable.GetValue(level, "EXP", 0); };
    const Sheet hero = heroOf(call, heroId);
    int level = hero.number("level");
    exp += hero.number("exp");
    while (exp >= expToLeave(level) && expToLeave(level + 1) > 0) exp -= expToLeave(level++);
    hero["level"] = level;
    hero["exp"] = std::min<std::int64_t>(exp, expToLeave(level));
}

} // namespace server

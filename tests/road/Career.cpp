#include "tests/road/Career.h"

#include "game/data/VersionControl.h"

using namespace engine;

Career Career::of(int seed) {
    const List<std::string> purse{"give 3 6000", "give 1 200000",   "give 2 3000",
                                  "topup 300",   "give 401021 200", "give 540002 3"};
    const Career careers[] = {
        {"veteran", {"taught"}, {"veteran"}},
        {.name = "pupil", .isPupil = true},
        {"beginner", {"taught"}},
        {"returning player",
         {"taught", "comeback"},
         purse,
         {"SubMenuBtn", "InventoryBtn", "Btn_Consum", "ItemDetailBtn", "Choice", "Ok_Btn", "HeroesBtn"}},
        {"duellist", {"taught"}, {"veteran"}, {"PVPOpenBtn"}},
        {"adventurer", {"taught"}, {"veteran"}, {"OtherOpenBtn", "WORLDBOSS"}},
        {"collector",
         {"taught"},
         {"veteran", "set money.dust 0"},
         {"SubMenuBtn", "ChessBoardBtn", "HeroesBtn", "TalentButton"}},
        {"member of a guild", {"taught"}, {"veteran", "guild 1002"}, {"PVPOpenBtn"}},
        {"officer of a guild", {"taught"}, {"veteran", "guild 1003 1", "loot"}, {"SubMenuBtn", "GuildBtn"}},
        {"officer with other things on the mind",
         {"taught"},
         {"veteran", "guild 1001 1", "loot", "give 540002 3"},
         {"SubMenuBtn", "InventoryBtn"}}};

    Career career = careers[seed % std::ssize(careers)];
    career.world.append(List<std::string>{"populate", "calendar on"});
    if (seed % 3 == 0) career.world.add(concat("switch ", static_cast<int>(VersionControl::RuvoCard), " 1"));
    return career;
}

#include "tests/road/Career.h"

#include "game/data/VersionControl.h"

using namespace engine;

Career Career::of(int seed) {
    // Without the day's gifts, a box of choice lies first in the bag.
    const List<std::string> purse{"give 3 6000",
                                  "give 1 200000",
                                  "give 2 3000",
                                  "topup 300",
                                  R"(set bag {"401021": 200, "540002": 3})",
                                  "set signIn.GuideGift 7",
                                  R"(set today.signIn {"FirstLogin": 1})"};
    const std::string openBox = "follow UIBackpack 10 InventoryBtn SubMenuBtn\ntap Btn_Consum\nwait 0.5\n"
                                "tap ItemDetailBtn\nwait 0.5\ntap Choice0\ntap Ok_Btn";
    const Career careers[] = {
        {"veteran", {"taught"}, {"veteran"}},
        {.name = "pupil", .isPupil = true},
        {"beginner", {"taught"}},
        {"returning player", {"taught", "comeback"}, purse, {"SubMenuBtn", "InventoryBtn", "HeroesBtn"}, openBox},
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
    career.world.append(List<std::string>{concat("populate ", markup), "calendar on"});
    if (!career.account.empty()) career.account.add(concat("set profile.name \"", markup, "Wren\""));
    if (seed % 3 == 0) career.world.add(concat("switch ", static_cast<int>(VersionControl::RuvoCard), " 1"));
    return career;
}

#include "tests/road/Career.h"

#include "game/data/VersionControl.h"

using namespace engine;

Career::Career(int seed) : world{"populate", "calendar on"} {
    switch (seed % 10) {
    case 1:
        name = "pupil";
        isPupil = true;
        break;
    case 2: name = "beginner"; break;
    case 3:
        name = "player on the way up";
        world.add("comeback");
        account = {"give 3 6000", "give 1 200000", "give 2 3000", "give 401021 200", "give 540002 3", "topup 300"};
        break;
    case 4:
    case 5:
        name = "veteran without a guild";
        account = {"veteran", "set money.dust 0"};
        break;
    case 6:
    case 7:
        name = "veteran in a guild";
        account = {"veteran", "guild 1002"};
        break;
    default: name = "officer of a guild"; account = {"veteran", "guild 1003 1"};
    }
    if (seed % 3 == 0) world.add(concat("switch ", static_cast<int>(VersionControl::RuvoCard), " 1"));
    if (!isPupil) world.add("taught");
}

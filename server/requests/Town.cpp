#include "server/Players.h"
#include "server/Routes.h"

namespace server::town {

namespace {

/// Every other player strolls through the town, as the first hero of the campaign's team.
Value findPeople(Call& call) {
    constexpr int campaignTeam = 1, mostPeople = 60;
    List<std::int64_t> ids = otherPlayerIds(call);
    while (ids.size() > mostPeople) ids.removeAt(Random::shared().range(0, ids.size()));
    ValueMap people;
    for (const std::int64_t id : ids) {
        const PlayerView player(call, id);
        const Value hero = player.team(campaignTeam).front();
        people[concat(id)] = ValueMap{{"Name", player.name()},
                                      {"Level", player.level()},
                                      {"VIP", player.shownVipLevel()},
                                      {"HeroID", hero["nowskin"] == 0 ? hero["heroID"] : hero["nowskin"]},
                                      {"WingID", hero["nowwing"]}};
    }
    return people;
}

const Routes routes{{"player/findfakepeople", findPeople}};

} // namespace

} // namespace server::town

#include "server/Ledger.h"
#include "server/Players.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"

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

/// Hands out, once, the gems that were bought outside the game.
Value collectTopUps(Call& call) {
    const Sheet waiting = partOf(call, "waitingTopUps");
    const std::int64_t gems = waiting.number("gems");
    if (gems == 0) return ValueMap();
    waiting["gems"] = 0;
    changeBalance(call, EMoney::eGem, gems);
    return ValueMap{{"gem", gems}};
}

Value topUpElsewhere(Call& call) {
    partOf(call, "waitingTopUps").add("gems", call.integer("gems"));
    return {};
}

Value rewardVideo(Call& call) {
    constexpr int videosADay = 5;
    if (todayOf(call, "videos").add("watched", 1) > videosADay) return ValueMap{{"ans", false}};
    changeBalance(call, EMoney::eGemfree, setting("AdcolonyGet"));
    reportUse(call, QuestSystem::WatchVideo);
    return withGems(call, {{"ans", true}});
}

const Routes routes{
    {"player/findfakepeople", findPeople},
    {"store/chargelist", collectTopUps},
    {"adcolony/getpoint", rewardVideo},
};

const Orders orders{{"topup gems", topUpElsewhere}};

} // namespace

} // namespace server::town

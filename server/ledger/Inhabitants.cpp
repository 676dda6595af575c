#include "server/Inhabitants.h"

#include "game/rules/ItemId.h"
#include "server/Guilds.h"
#include "server/Ledger.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/frame/ServerState.h"

namespace server {

namespace {

/// Far above the numbers that people's accounts get, which stay 1, 2, … in a populated world.
constexpr std::int64_t firstInhabitantId = 900001;
constexpr std::uint64_t worldSeed = 7;
constexpr int lowestLevel = 5;

List<void (*)(Call&)>& inhabitantShares() {
    static List<void (*)(Call&)> shares;
    return shares;
}

/// Takes one out of the list.
int drawFrom(List<int>& ids, Random& chance) { return ids.removeAt(chance.range(0, ids.size())); }

List<int> mainHeroIds() {
    List<int> ids = tables().mHeroTable.GetIDList();
    ids.removeIf([](int id) { return mainHeroOf(id) != id; });
    return ids;
}

/// The best piece of that type that a hero of the level may wear, or "0".
std::string bestPiece(int equipType, int heroLevel) {
    constexpr int firstId = 100000, idsPerType = 1000, bestTier = 4;
    for (int tier = bestTier; tier > 0; --tier) {
        const int tableId = firstId + equipType * idsPerType + tier;
        const TableRow row = tables().mItemTable.Row(tableId);
        if (row && row.Get("Item_ItemLevel", 0) <= heroLevel)
            return ItemId{.tableID = tableId, .rank = 1 + heroLevel / 10, .enhanceLevel = heroLevel / 5}.ToText();
    }
    return "0";
}

/// A little further than the stages alone would bring it by that level.
void growHero(const Sheet& hero, int level) {
    constexpr int bestRank = 8;
    constexpr std::array slots{"Head1", "Body1", "Shoes1", "RightHand1", "LeftHand1", "Accessories1"};
    hero["level"] = level;
    hero["rank"] = std::min(1 + level / 5, bestRank);
    hero["star"] = std::max<std::int64_t>(hero.number("star"), 1 + level / 10);
    for (Value& skill : hero.list("skillLevel")) skill = std::max(1, level / 2);
    const TableRow fitting = tables().mHeroPartsTable.Row(static_cast<int>(hero.number("heroID")));
    ValueList& parts = hero.list("parts");
    for (int slot = 0; slot < parts.size(); ++slot) parts[slot] = bestPiece(fitting.Get(slots.at(slot), 0), level);
}

void wearWing(Call& call, int heroId, Random& chance) {
    List<int> wings = tables().mHeroSkinWing.GetValueList<int>(heroId, "HeroAttrRank");
    if (wings.empty()) return;
    const int wing = drawFrom(wings, chance);
    heroOf(call, heroId)["hadwings"] = ValueList{wing};
    heroOf(call, heroId)["nowwing"] = wing;
}

/// The first is the favourite: the player's icon, and the best grown.
void gatherHeroes(Call& call, Random& chance) {
    constexpr int teamSize = 3, campaignTeam = 1, levelForWings = 20;
    List<int> unowned = mainHeroIds();
    ValueList team;
    for (int place = 0; place < teamSize + playerLevel(call) / 6; ++place) {
        const int heroId = drawFrom(unowned, chance);
        addHero(call, heroId);
        growHero(heroOf(call, heroId), std::max(1, playerLevel(call) - place * chance.range(1, 3)));
        if (place < teamSize) team.add(heroId);
    }
    partOf(call, "teams")[concat(campaignTeam)] = team;
    profileOf(call)["IconHero"] = team.front().text();
    if (playerLevel(call) >= levelForWings) wearWing(call, valueAs<int>(team.front()), chance);
}

/// The campaign's levels that the player's level allows.
void clearStages(Call& call, Random& chance) {
    constexpr int levelsPerStage = 100, campaign = 10, elite = 11;
    List<int> levels = tables().mLevelTable.GetIDList();
    levels.removeIf([](int id) {
        const int kind = tables().mLevelGroupTable.GetValue(id / levelsPerStage, "Type", 0);
        return kind != campaign && kind != elite;
    });
    levels.resize(levels.size() * playerLevel(call) / setting("MaxLevel"));
    for (const int levelId : levels)
        partOf(call, "stages")[concat(levelId)] = ValueMap{{"Clear", 1}, {"Rank", chance.range(2, 4)}};
}

void createInhabitant(Call& call, const std::string& name, int level, Random& chance) {
    constexpr int coinsPerLevel = 4000;
    call.state.accounts.record(call.accountId());
    createPlayer(call);
    const Sheet profile = profileOf(call);
    profile["name"] = name;
    profile["level"] = level;
    profile["teamPowerLevel"] = 1 + level / 4;
    profile["accumulatedVipExp"] = tables().mVIPTable.GetValue(chance.range(0, 1 + level / 4), "Charge", 0);
    give(call, ItemIds::coin, level * chance.range(coinsPerLevel / 2, coinsPerLevel * 2));
    gatherHeroes(call, chance);
    clearStages(call, chance);
}

/// They are dealt out like cards, with one hand that stays without a guild.
void formGuilds(Call& call, const List<std::int64_t>& ids, const std::string& prefix) {
    const ValueList& samples = inhabitantSamples()["guilds"].list();
    for (int hand = 0; hand < samples.size(); ++hand) {
        Call leader = callAs(call, ids[hand]);
        const Guild guild = Guild::found(leader, samples[hand]["GuildName"].text());
        for (const auto& [member, value] : samples[hand].map()) guild.record[member] = value;
        guild.record["GuildName"] = prefix + samples[hand]["GuildName"].text();
        for (int place = hand + samples.size() + 1; place < ids.size(); place += samples.size() + 1) {
            Call member = callAs(call, ids[place]);
            if (playerLevel(member) >= guildOpenLevel())
                guild.admit(member, guild.memberIds().size() == 1 ? GuildPost::officer : GuildPost::member);
        }
    }
}

/// In worlds that were populated before gear counted, nobody wears any.
bool wearsNothing(const Value& ledger) {
    return std::ranges::all_of(membersOf(ledger["heroes"]), [](const Value& hero) {
        return std::ranges::all_of(hero["parts"].list(), [](const Value& piece) { return piece == "0"; });
    });
}

void catchUp(Call& inhabitant) {
    for (const auto& [id, hero] : partOf(inhabitant, "heroes").entries())
        growHero(Sheet(hero), static_cast<int>(hero["level"].integer()));
}

/// One whose ledger has begun anew is still on its guild's list.
void rejoinGuild(Call& inhabitant) {
    for (const Guild& guild : Guild::all(inhabitant))
        if (guild.hasMember(inhabitant.accountId())) partOf(inhabitant, "guild")["id"] = guild.id();
}

/// Brings in whoever is missing: all of them in a new world.
Value populate(Call& call) {
    Random chance(worldSeed);
    const ValueList& names = inhabitantSamples()["names"].list();
    const int topLevel = setting("MaxLevel");
    const std::string prefix = call.has("prefix") ? call.text("prefix") : "";
    bool isWhole = !call.state.store.hasBegunAnew();
    for (int place = 0; place < names.size(); ++place) {
        Call inhabitant = callAs(call, firstInhabitantId + place);
        const Value ledger = call.readLedger(inhabitant.accountId());
        if (ledger["profile"].isMap()) {
            if (wearsNothing(ledger)) catchUp(inhabitant);
            continue;
        }
        const int level = topLevel - (topLevel - lowestLevel) * place / (names.size() - 1);
        createInhabitant(inhabitant, prefix + names[place].text(), level, chance);
        isWhole = false;
    }
    if (isWhole) return {};

    if (Guild::all(call).empty()) formGuilds(call, inhabitantIds(call), prefix);
    for (const std::int64_t id : inhabitantIds(call)) {
        Call inhabitant = callAs(call, id);
        rejoinGuild(inhabitant);
        for (const auto grant : inhabitantShares()) grant(inhabitant);
    }
    return {};
}

const Orders inhabitantOrders{{"populate [prefix]", populate}};

} // namespace

InhabitantShare::InhabitantShare(void (*grant)(Call&)) { inhabitantShares().add(grant); }

bool isInhabitant(std::int64_t accountId) { return accountId >= firstInhabitantId; }

List<std::int64_t> inhabitantIds(const Call& call) {
    List<std::int64_t> ids = call.allAccountIds();
    ids.removeIf([](std::int64_t id) { return !isInhabitant(id); });
    return ids;
}

const Value& inhabitantSamples() {
    static const Value loaded = readContentJson("Server/Inhabitants.json");
    return loaded;
}

} // namespace server

#include "game/rules/NationalWarsRules.h"
#include "server/Guilds.h"
#include "server/Inhabitants.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Mailbox.h"
#include "server/Notices.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/requests/realms/Holding.h"

// The national wars. Moving into a place and challenging one each cost a point of war stamina. A team that leaves, on
// time or driven out, is paid by mail for the hours that it has held; a king has the area's tribute once a day.
namespace server::realms::wars {

namespace {

using namespace NationalWarsRules;

constexpr Realm realm{"wars", "PlaceID", QuestType::NationalWars};

void mail(Call& call, std::string_view kind, ValueMap items) {
    if (items.empty() || isInhabitant(call.accountId())) return;
    sendMail(call, call.ledger(), Letter::fromSample(samples()["warMail"][kind], std::move(items)));
}

/// The items are those that the rewards' window shows. A later area pays a multiple of the first.
ValueMap payFor(int placeId, std::int64_t heldSeconds) {
    const ValueList& amounts = samples()["warMail"]["pay"]["amounts"].list();
    ValueMap items;
    for (int i = 0; i < amounts.size(); ++i)
        if (const std::int64_t amount = amounts[i].integer() * (AreaOf(placeId) + 1) * heldSeconds / holdSeconds)
            items[settingText(concat("NationalWarsCoin", i + 1))] = amount;
    return items;
}

void leave(Call& call, const Holding& place, std::int64_t when) {
    if (place.isFree()) return;
    Call holder = callAs(call, place.owner());
    mail(holder, "pay", payFor(place.id, when - place.since()));
    place.vacate(when);
}

void payTribute(Call& call, int area) {
    const auto isOwn = [&call](int placeId) { return Holding(call, realm, placeId).isOwn(); };
    if (!std::ranges::all_of(areas[area].PlaceIDs(), isOwn)) return;
    if (todayOf(call, "tributes").add(concat(area), 1) > 1) return;
    mail(call, "tribute",
         {{concat(ItemIds::gem), settingEntry("NationalWarsTitles", area)},
          {concat(settingEntry("NationalWarsTitlesItem", area)), settingEntry("NationalWarsTitlesItemAmount", area)}});
}

void seize(Call& call, int placeId, const List<int>& team, std::int64_t when) {
    const Holding place(call, realm, placeId);
    leave(call, place, when);
    place.moveIn(team, when, holdSeconds);
}

/// An inhabitant spares one hero for the first area, two for the next two, and a whole team for the others.
List<int> garrisonOf(Call& inhabitant, int placeId) {
    List<int> team = strongestTeamOf(inhabitant);
    team.resize(std::min(team.size(), (AreaOf(placeId) + 3) / 2));
    return team;
}

/// With all that has happened to it since somebody last looked.
Holding placeOf(Call& call, int placeId) {
    const Holding place(call, realm, placeId);
    Call home = callAs(call, place.home());
    if (place.takeRaid()) {
        const bool wins = powerOfOwn(home, garrisonOf(home, placeId)) > place.power();
        Holding(home, realm, placeId).logFight(place.owner(), wins, place.halfTime());
        if (wins) seize(home, placeId, garrisonOf(home, placeId), place.halfTime());
    }
    if (place.owner() != place.home() && call.now() >= place.until()) leave(call, place, place.until());
    if (place.isHomeDue()) seize(home, placeId, garrisonOf(home, placeId), call.now());
    return place;
}

/// The place that the request names.
Holding openPlace(Call& call) {
    const int placeId = call.integer("ID");
    if (placeId < 0 || placeId >= placeCount) refuse(notAllowed);
    requireOpen(call, "NationalWars");
    requireOpen(call, FeatureOf(AreaOf(placeId)));
    return placeOf(call, placeId);
}

[[noreturn]] void yieldToRival(std::string_view errorCode) { refuseWith({{"errorCode", std::string(errorCode)}}); }

void payStamina(Call& call) {
    constexpr int noWarStamina = 1042;
    if (resourceOf(call, Resource::warStamina).amount < 1) refuse(noWarStamina);
    changeResource(call, Resource::warStamina, -1);
}

List<int> freeTeam(Call& call, const Value& heroIds) {
    List<int> onGuard;
    for (int placeId = 0; placeId < placeCount; ++placeId)
        if (const Holding place = placeOf(call, placeId); place.isOwn()) onGuard.append(place.heroIds());
    return checkedTeam(call, heroIds, onGuard);
}

Value loadPlaces(Call& call) {
    requireOpen(call, "NationalWars");
    ValueMap places;
    for (int placeId = 0; placeId < placeCount; ++placeId) {
        const Holding place = placeOf(call, placeId);
        ValueMap record = place.describe();
        if (!place.isFree()) {
            record["endTime"] = place.until();
            if (const auto guild = Guild::ofPlayer(call, place.owner())) record["ownerGuildID"] = guild->id();
        }
        places[concat(placeId)] = record;
    }
    for (int area = 0; area < areaCount; ++area) payTribute(call, area);
    return ValueMap{{"placeDict", places}};
}

Value challenge(Call& call) {
    const Holding place = openPlace(call);
    if (place.isFree() || place.isOwn()) yieldToRival(placeChangedHands);
    if (place.isAttackedByAnother()) yieldToRival(placeIsUnderAttack);
    freeTeam(call, call.json("heroID"));
    payStamina(call);
    return place.beginFight();
}

void occupy(Call& call, const Holding& place) {
    if (!place.isFree()) yieldToRival(placeChangedHands);
    if (place.isAttackedByAnother()) yieldToRival(placeIsUnderAttack);
    payStamina(call);
    seize(call, place.id, freeTeam(call, call.json("defenseHeroID")), call.now());
    count(call, realm, {HoldingDeed::Tried, HoldingDeed::Took, HoldingDeed::Any});
}

/// The attackers stay when the winner has chosen no defenders.
void conclude(Call& call, const Holding& place, bool won) {
    if (!place.isFoughtFor()) yieldToRival(placeChangedHands);
    closeFight(call, realm, won);
    if (!won) return;
    const Value chosen = call.json("defenseHeroID");
    seize(call, place.id, freeTeam(call, chosen.list().empty() ? call.json("heroID") : chosen), call.now());
    announce(call, {.kind = NoticeKind::War, .number = place.id});
}

Value report(Call& call) {
    const Holding place = openPlace(call);
    if (call.integer("IsEmpty") == 1) occupy(call, place);
    else conclude(call, place, call.integer("Win") == 1);
    payTribute(call, AreaOf(place.id));
    return withResource(call, Resource::warStamina);
}

// The mark that the client goes by is the device's, and may be another account's: the ledger knows better.
Value giveUp(Call& call) {
    closeFight(call, realm, false);
    return ValueMap();
}

Value loadLog(Call& call) { return logOf(call, realm); }

const Routes routes{{"mine/nationalWarsData", loadPlaces},
                    {"mine/challengeNationalWars", challenge},
                    {"mine/setNationalChallengeResult", report},
                    {"mine/clearNationalWasChallengeResult", giveUp},
                    {"mine/getNationalWarsLog", loadLog}};

/// The first inhabitant is king of the last area. In the others, every second place is a home.
void findHome(Call& inhabitant) {
    const bool isKing = inhabitant.accountId() == inhabitantIds(inhabitant)[0];
    for (int placeId = placeCount - 1; placeId >= 0; --placeId) {
        const Holding place(inhabitant, realm, placeId);
        const int area = AreaOf(placeId);
        const bool fits = isKing ? area == areaCount - 1 : placeId % 2 == 1;
        if (!isKing && place.home() == inhabitant.accountId()) return;
        if (!fits || place.home() != 0 || !isFeatureOpen(inhabitant, FeatureOf(area))) continue;
        place.record["home"] = inhabitant.accountId();
        if (!isKing) return;
    }
}

const InhabitantShare inhabitantShare{findHome};

void payTeamsThatLeft(Call& call) {
    for (const std::string& placeId : call.shared(realm.topic).entries().keys())
        if (const int id = valueAs<int>(placeId); Holding(call, realm, id).isOwn()) placeOf(call, id);
}

const DueMail dueMail{payTeamsThatLeft};

} // namespace

} // namespace server::realms::wars

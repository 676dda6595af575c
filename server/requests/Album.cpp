#include "game/data/DataTypes.h"
#include "game/rules/ItemId.h"
#include "server/Ledger.h"
#include "server/Lifetimes.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::album {

namespace {

constexpr int teamSize = 3, slotCount = 6;

Value itemList(Call& call) {
    ValueMap stacks;
    for (const auto& [id, amount] : partOf(call, "bag").entries())
        stacks[id] = ValueMap{{"itemID", id}, {"amount", amount}, {"deleteTimeList", expiriesOf(call, id)}};
    return ValueMap{{"storage", stacks}};
}

/// Locking changes nothing of a piece's id but its 19th digit.
void checkLockChange(const std::string& oldId, const std::string& newId) {
    const bool isPiece =
        tables().mItemTable.GetValue(tableIdOf(oldId), "Item_Type", ItemType::None) == ItemType::NewEquip;
    const std::string unlocked = ItemId::Of(oldId).ToText().substr(0, ItemId::fullLength);
    if (!isPiece || (newId != unlocked + '0' && newId != unlocked + '1')) refuse(notAllowed);
}

Value lockItem(Call& call) {
    checkLockChange(call.text("itemid_old"), call.text("itemid_new"));
    take(call, call.text("itemid_old"), 1);
    addToBag(call, call.text("itemid_new"), 1);
    return ValueMap();
}

Value lockWornItem(Call& call) {
    Value& worn = heroOf(call, call.integer("id")).list("parts")[call.integer("part")];
    checkLockChange(worn.text(), call.text("item"));
    worn = call.text("item");
    return ValueMap();
}

/// With the figures that the client must come to by itself.
Value heroAlbum(Call& call) {
    const PlayerView player(call, call.accountId());
    ValueMap heroes;
    for (const auto& [id, hero] : partOf(call, "heroes").entries()) {
        const Sheet sent(heroes[id] = hero.deepCopy());
        sent["power"] = player.powerOf(hero);
        sent["otherPower"] = player.sharedPower();
    }
    return ValueMap{{"storage", heroes}};
}

Value groupList(Call& call) {
    ValueList teams;
    for (const auto& [index, members] : partOf(call, "teams").entries())
        teams.add(ValueMap{{"groupIndex", valueAs<int>(index)}, {"members", members}});
    return ValueMap{{"groupList", teams}};
}

Value setGroup(Call& call) {
    constexpr int largestTeam = 9;
    ValueList& members = partOf(call, "teams").list(concat(call.integer("index")));
    const Value changes = call.json("dict");
    for (const auto& [key, hero] : changes.map()) {
        const int slot = valueAs<int>(key), heroId = valueAs<int>(hero);
        if (slot < 0 || slot >= largestTeam || (heroId != 0 && !ownsHero(call, heroId))) refuse(notAllowed);
        while (members.size() < std::max(teamSize, slot + 1)) members.add(0);
        members[slot] = heroId;
    }
    return ValueMap();
}

Value rankUp(Call& call) {
    const int heroId = call.integer("id");
    const Sheet hero = heroOf(call, heroId);
    const int rank = hero.number("rank");
    if (call.integer("rank") != rank + 1 || !tables().mHeroEquipmentTable.HasKey(heroId, rank + 1)) refuse(notAllowed);

    const TableRow price = tables().mHeroEquipmentTable.Row(heroId, rank);
    for (int n = 1; n <= slotCount; ++n)
        take(call, price.Get(concat("HeroEQItemID_", n), 0), price.Get(concat("HeroEQItemCost_", n), 0));
    take(call, ItemIds::coin, price.Get("HeroCoinCost", 0));
    hero["rank"] = rank + 1;
    hero["equipment"] = ValueList(slotCount, false);
    hero["equipmentExp"] = ValueList(slotCount, 0);
    return ValueMap();
}

/// The first choice in a slot is free; each later one is paid, also when it is changed again.
void chooseTalents(Call& call, const Sheet& hero, int slot, const ValueList& choices) {
    ValueList& talents = hero.list("talent");
    if (!talents.hasIndex(slot) || hero.number("rank") < settingEntry("TalentRankLimit", slot)) refuse(notAllowed);
    for (const Value& choice : choices) {
        if (choice.integer() < 0 || choice.integer() > 2) refuse(notAllowed);
        if (talents[slot] != 0) take(call, ItemIds::coin, settingEntry("TalentChangeCost", slot));
        talents[slot] = choice.integer();
    }
}

Value talent(Call& call) {
    for (const auto& [heroId, slots] : call.body().map())
        for (const auto& [slot, choices] : slots.map())
            chooseTalents(call, heroOf(call, valueAs<int>(heroId)), valueAs<int>(slot), choices.list());
    return ValueMap{{"coin", balance(call, EMoney::eCoin)}};
}

const Routes routes{
    {"item/itemlist", itemList},
    {"item/lockItem", lockItem},
    {"hero/changepart", lockWornItem},
    {"hero/heroalbum", heroAlbum},
    {"hero/herogrouplist", groupList},
    {"hero/setherogroup", setGroup},
    {"hero/rankup", rankUp},
    {"hero/talent", talent},
    {"hero/herolimitall", [](Call& call) { return partOf(call, "heroLimits").value(); }},
    {"relic/loadRelic", [](Call& call) -> Value { return ValueMap{{"record", partOf(call, "relics").value()}}; }},
    {"player/getfetterdata", [](Call& call) -> Value { return partOf(call, "bonds").entries().values(); }},
};

} // namespace

} // namespace server::album

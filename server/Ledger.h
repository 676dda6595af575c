#pragma once
#include "game/data/table/TableRow.h"
#include "game/rules/Currency.h"
#include "game/rules/Recovering.h"
#include "server/Call.h"

/// What every family of requests does with the caller's ledger, the truth about an account; docs/server.md shows its
/// shape. A handler works out a price from the tables, takes it, and gives what it bought:
///
///     take(call, ItemIds::gem, 120);      // 100 free and 50 bought gems: all free ones go first, then 20 bought ones
///     give(call, 511001, 5);              // up to the stack's limit; what is beyond it is lost
///     return withGems(call);              // {"gemrecharge": 30, "gemfree": 0}
///
/// Whatever can't be paid or isn't there ends the request with a refusal, which undoes all that the handler has
/// changed; so nobody asks beforehand whether the player can pay. With 119 gems the first line refuses, and the ledger
/// is as it was.
///
/// `give` and `take` also count for quests what the client counts by itself: spent and won currency, and items got.
/// What else a deed counts for, its handler reports (Progress.h). They know no locks and no limits (Locks.h), and tell
/// the client nothing: the reply must carry the new balances where the client expects them.
///
/// What comes back with time is kept as an amount and the moment of the next point. A read adds what is due since then,
/// at the limits of that moment, so a level is raised only after the old limit's points have been booked.
namespace server {

/// The reasons for `refuse` that the client has a text for.
enum ErrorId {
    tooLittleMoney = 1002,
    tooFewItems = 1003,
    tooFewGems = 1004,
    skillAtCap = 1005,
    staminaFull = 1010,
    notAllowed = 1012,
    eventIsOver = 1013,
    noPlaysLeft = 1014,
    noPlayer = 1027,
    newDay = 1028
};

/// Gives an empty ledger what a new player begins with.
void createPlayer(Call& call);
/// A part of the ledger. Refuses when the account has no player.
Sheet partOf(Call& call, std::string_view name);
/// Its members have the names under which "player/getplayer" sends them.
inline Sheet profileOf(Call& call) { return partOf(call, "profile"); }
/// What has been used or bought today; it is empty again each game day. The profile's daily counters lie in "counters".
Sheet todayOf(Call& call, std::string_view topic = "counters");
/// For what gets dearer with each time in a day. The player has agreed to the price of the purchase of that `number`,
/// so it must be the next, the one that is `due`. A higher number was counted yesterday, and is refused in words of its
/// own.
void expectPurchase(int number, std::int64_t due);

int playerLevel(Call& call);
int vipLevel(Call& call);
/// A column of the player's row in the table "vip".
int vipService(Call& call, std::string_view label);

// Goods, by item id: currencies, stamina, experience, heroes, skins, wings, or a stack in the bag

/// Turns cards, skins and wings into what they stand for, as the client's `ParseItem` does.
void give(Call& call, std::string_view itemId, std::int64_t amount);
/// Several, as {item id: amount}. They are booked by kind, as the client credits them: a hero comes before its wings.
void giveAll(Call& call, const ValueMap& amounts);
/// The rows of a reward in the table "reward", as {item id: amount}.
ValueMap rewardItems(int rewardId);
/// Such amounts as the list of {"AttachmentID", "Amount"} that some replies carry.
ValueList attachmentsOf(const ValueMap& amounts);
/// Books the `rewardItems`, and answers them.
ValueMap giveReward(Call& call, int rewardId);
/// Gems are taken from the free ones first. The id 0 and the amount 0 take nothing.
void take(Call& call, std::string_view itemId, std::int64_t amount);
std::int64_t amountOf(Call& call, std::string_view itemId);
inline void give(Call& call, int itemId, std::int64_t amount) { give(call, concat(itemId), amount); }
inline void take(Call& call, int itemId, std::int64_t amount) { take(call, concat(itemId), amount); }
inline std::int64_t amountOf(Call& call, int itemId) { return amountOf(call, concat(itemId)); }
/// Puts it into the bag as it is, up to the stack's limit.
void addToBag(Call& call, std::string_view itemId, std::int64_t amount);
/// The row in the table "item": the first six digits of an id.
int tableIdOf(std::string_view itemId);
TableRow itemRow(int tableId);
inline TableRow itemRow(std::string_view itemId) { return itemRow(tableIdOf(itemId)); }
/// The materials and the coins that an item's row asks for one combine, by item id.
Dictionary<int, std::int64_t> combinePrice(const TableRow& item);

std::int64_t balance(Call& call, EMoney slot);
/// Refuses a payment, which is a negative change, that the balance doesn't cover.
void changeBalance(Call& call, EMoney slot, std::int64_t change);
/// The reply with "gemrecharge" and "gemfree" added.
ValueMap withGems(Call& call, ValueMap reply = {});

// What comes back with time

enum class Resource { stamina, bossStamina, warStamina, skillPoints, freeStamina };

/// Brought up to date.
Recovering resourceOf(Call& call, Resource resource);
Recovering::Rule ruleOf(Call& call, Resource resource);
/// Refuses a cost that isn't covered. Stamina stops at the setting "MaxStamina".
Recovering changeResource(Call& call, Resource resource, std::int64_t change);
/// Refuses a gain of stamina that would be cut off.
void giveWholeStamina(Call& call, int gain);

/// What a reply calls the amount of a resource, and the seconds to its next point.
struct ResourceMembers {
    std::string_view amount, timer;
};
/// The reply with those two added, under the names that the profile has for them or under others.
ValueMap withResource(Call& call, Resource resource, ValueMap reply = {});
ValueMap withResource(Call& call, Resource resource, ResourceMembers names, ValueMap reply);
/// For a reply that is sent again: what it tells of them has grown since. A new name for one has to be added there.
Value withPresentResources(Call& call, Value reply);

// Heroes

/// Whose skin it is; a hero's own id.
int mainHeroOf(int heroId);
bool ownsHero(Call& call, int heroId);
/// A hero or skin, in the form in which replies carry it. Refuses when it isn't owned.
Sheet heroOf(Call& call, int heroId);
/// At rank 1, level 1 and its first star. False when it is owned already.
bool addHero(Call& call, int heroId);
/// The level from which the player's heroes take no more experience.
int heroLevelCap(Call& call);
/// Whoever calls it looks at the cap: one gain may pass it.
void giveHeroExp(Call& call, int heroId, std::int64_t exp);

} // namespace server

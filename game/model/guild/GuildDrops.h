#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;

/// One kind of item that an instance drops for the guild, and the members who queue for it. A member stands in one
/// queue at most, which `PlayerGuildCounters::guildgiftitem` names.
struct GuildDrop {
    /// Stands for no queue.
    static constexpr const char* none = "0";

    static GuildDrop Read(const CJsonValue& record);
    static List<GuildDrop> ReadAll(const ValueList& records);
    /// The ids of all that a level can drop.
    static List<std::string> ItemsOf(int levelID);

    /// From 1; 0 for somebody who doesn't queue for it.
    int PlaceOf(std::int64_t accountID) const { return queue.indexOf(accountID) + 1; }
    /// The level that drops it; 0 when none does.
    int LevelID() const;

    std::string ItemID;
    int Count = 0; ///< how many wait to be handed out
    List<std::int64_t> queue = {};
};

/// The requests about a guild's instances and their drops.
namespace GuildDrops {

/// Gets each drop whose queue has changed.
using DropHandler = Callback<void(const GuildDrop& drop)>;
/// Gets the guild's open instances, as the server lists them.
using InstancesHandler = Callback<void(const ValueList& instances)>;

/// Fetches the guild's instances and the player's plays, and hands over the reply's two lists.
void FetchInstances(const Callback<void(const ValueList& instances, const ValueList& plays)>& onFetched,
                    const Completion& done);
/// These two pay with the guild's stamina. Opening also gives every member all plays back.
void OpenInstance(int levelID, const InstancesHandler& onChanged, const Completion& done);
void ResetInstance(int levelID, const InstancesHandler& onChanged, const Completion& done);

/// Also learns the player's queue, and the drops that the player has got today.
void FetchDrops(int levelID, const Callback<void(const ValueList& records)>& onFetched, const Completion& done);
void JoinQueue(const std::string& itemID, const DropHandler& onChanged, const Completion& done);
/// Leaves the player's present queue for that one.
void ChangeQueue(const std::string& itemID, const DropHandler& onChanged, const Completion& done);
/// `onGone` runs when the player has read that they don't stand in that queue any more.
void LeaveQueue(const std::string& itemID, const DropHandler& onChanged, const Action& onGone, const Completion& done);
/// Buys the head of the queue for coins.
void JumpQueue(const std::string& itemID, const DropHandler& onChanged, const Action& onGone, const Completion& done);
int JumpPrice(int place);

/// A manager hands a waiting drop to a member, once a day. `onGone` runs when the player has read that none of it is
/// left.
void Assign(const std::string& itemID, std::int64_t accountID, const Action& onGone, const Completion& done);

} // namespace GuildDrops

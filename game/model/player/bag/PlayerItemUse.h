#pragma once
#include "game/model/player/PlayerTopic.h"

/// The requests that use items up. Their maps are copied, so the caller may empty its own at once.
class PlayerItemUse : public PlayerTopic<PlayerItemUse> {
public:
    /// Amounts by item id.
    using ItemCounts = Dictionary<std::string, int>;

    /// Makes one of the item from its materials.
    void CombineItem(int targetID, const Completion& done = {});
    /// Makes these items in their order, so that one may be the material of the next.
    void CombineItemDict(const ItemCounts& targets, const Completion& done = {});

    // These report uses that the screens have shown already, so a refusal ends the session.

    /// The items leave the bag with the reply; the caller has raised the hero's experience.
    void UseEXPItemDict(int heroID, const ItemCounts& items, const Completion& done = {});
    /// `heroes` are the units that each hero id was given. The caller has changed both the heroes and the bag.
    void UseEXPItemDictbyHero(const std::string& itemID, const Dictionary<int, int>& heroes,
                              const Completion& done = {});
    /// For stamina items: the reply sets the stamina; the caller has changed the bag.
    void UseItemByIDToServer(const ItemCounts& items, const Completion& done = {});

private:
    void SendCombine(std::string action, const ValueMap& body, const ItemCounts& targets, const Completion& done);
};

#pragma once
#include "game/model/player/PlayerTopic.h"

/// What the bag screen and the lobby do with items, besides using them up.
class PlayerItemActions : public PlayerTopic<PlayerItemActions> {
public:
    /// Report that a piece was locked or unlocked, which changes its id. The caller moves the piece.
    void LockItem(const std::string& oldItemID, const std::string& newItemID, const Completion& done);
    void LockItemHero(int heroID, int slot, const std::string& itemID, const Completion& done);

    /// The choices of a pick-one box, numbered from 0.
    static Dictionary<int, Ref<Item>> GetSelfChooseTreasureBox(int boxTableID);

    /// Before equipment is sorted: worn pieces form a group of their own, apart from those in the bag.
    void RefreshSortItem();
    void RefreshHeroSortItem();

    /// Reads `RuvocardItemIDList` from the settings.
    void GetRuvoCard();
    /// Trades one of each of those items for a prepaid card. A refusal that the player was told of completes too.
    void ChangeRuvoCard(const Completion& done);

    List<int> RuvocardItemIDList;

private:
    Result<> ReadRuvoCard(const CJsonValue& reply);
};

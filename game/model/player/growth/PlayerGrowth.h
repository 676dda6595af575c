#pragma once
#include "game/model/player/PlayerTopic.h"

/// The requests that make a hero stronger. Their replies tell little, so the client books what the server has booked,
/// from the same tables. Nothing is sent, and nobody called, for a hero that the player doesn't own.
class PlayerGrowth : public PlayerTopic<PlayerGrowth> {
public:
    /// Puts the bag's `itemID` into a part slot, or nothing with the empty text; `heroItem`, the piece there now,
    /// returns to the bag. Shows how far the hero's power is from `oldPower`. `afterwards` follows `done`.
    void HeroEquipPart(const Ref<Item>& heroItem, int heroID, int part, const std::string& itemID,
                       const Completion& done, int power, int star, int oldPower, const Action& afterwards = {});
    /// Fills a rank-up slot with its item from the bag.
    void EquipItem(int heroID, int index, const Completion& done);

    /// `skills` are the new levels by skill number, from 1. They are shown before they are sent, so a refusal ends the
    /// session. The map is copied: the caller empties its own in `done`.
    void HeroSkillUp(int heroID, const Dictionary<int, int>& skills, const Completion& done = {});
    void BuySkillPoint(const Completion& done = {});

    /// Costs coins and the hero's souls, made up with universal ones. The caller refreshes the hero's power.
    void HeroStarUp(int heroID, int star, const Completion& done);
    /// The item that stands in for the souls of any hero at `star`; 0 for none.
    static int UniversalSoulID(int star);

private:
    void WearPart(Hero& hero, int part, const std::string& itemID, const std::string& oldItemID);
    void RaiseStar(Hero& hero, int star);
    void ReadSkillPoints(const CJsonValue& reply);
};

#pragma once
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"

#include <functional>

/// Grows the player's account by moves drawn at random. It stands in for the screens: it offers only what the client's
/// own rules allow, and does their share of the bookkeeping.
class RandomGrowth {
public:
    /// One thing that the player does.
    struct Move {
        std::string action; ///< the request that it ends in
        std::function<void()> make;
        /// The player has seen it before it is sent, so that a refusal would end the session.
        bool isShownFirst = false;
    };

    explicit RandomGrowth(int seed) : random(seed) {}

    /// The server's orders that make a new player rich enough for every kind of move.
    static List<std::string> riches();
    /// A move that is possible now, of a kind drawn at random.
    Move draw();

private:
    /// Nothing when its random choices lead to nothing possible.
    using Offer = std::optional<Move>;

    Offer feedHero(), shareExp(), raiseSkill(), buySkillPoints(), raiseStar(), raiseRank(), fillRankSlot();
    Offer chooseTalent(), buyWings(), setTeam();
    Offer drinkStamina(), combine(), combineByPlan(), sell(), openBox(), pickFromBox();
    Offer wearPiece(), lockPiece(), rollEnchantments(), takeEnchantments(), rankUpPiece();
    Offer rankUpBond(), levelUpBond(), equipBond(), raiseStamp();
    Offer putRelicIn(), putRelicsIn(), raiseRelicLevel(), raiseRelicStar(), rankUpRelic(), grindRelic(), grindRelics();

    template<class T> T oneOf(const List<T>& choices) { return choices.empty() ? T() : random.pick(choices); }
    Ref<Hero> anyHero();
    List<Ref<Item>> stacksOf(ItemType type, std::optional<int> subType = {}) const;
    /// In the bag or worn.
    Ref<Item> anyPiece();
    Ref<class Relic> anyRelic();
    /// A hero and another with whom it may have a bond.
    std::pair<int, int> anyCouple();
    int heroLevelCap() const;
    bool canPay(int itemID, int amount) { return player.GetItemAmountByID(itemID) >= amount; }
    bool isStillThere(const Item& piece) const;
    void renamePiece(const Ref<Item>& piece, const std::string& newID);

    MainPlayer& player = *MainPlayer::Instance();
    Random random;
    Ref<Item> rolledPiece;
};

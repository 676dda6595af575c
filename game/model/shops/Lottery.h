#pragma once
#include "game/foundation/Completion.h"
#include "game/model/shops/Shop.h"

/// A set of the lottery shop's sixteen prizes. The server has fixed the order in which they will be drawn, so a draw
/// only buys the next: for gems that rise with each draw, or as one of the day's free draws. Every draw brings an extra
/// item too, and every few earn a bonus, which has to be collected before the next.
///
/// A request that the server turns down because the set is no longer the same doesn't complete. The set is then to be
/// fetched and loaded again.
class Lottery : public Record {
public:
    /// What a draw brings.
    struct Draw {
        int ringPlace = 0;
        Ref<Item> prize; ///< multiplied by the cards before it
        Ref<Item> extra;
    };

    /// From the player's `Shopcontent`; nothing when that holds no whole set.
    static Ref<Lottery> Load(int shopID);
    explicit Lottery(int shopID) : MainShop(make<Shop>(shopID)) {}

    bool IsUsedUp() const { return giveItemNum >= realItemList.size(); }
    /// Unless it is used up.
    Draw NextDraw() const;
    /// Its gems.
    int NextPrice() const;
    /// What the keeper says before it.
    std::string NextTalk() const;
    /// The multiplier of the prize with that place in the order.
    int getNowBouns(int draw) const;

    int DrawsUntilBonus() const;
    /// Nothing when the table lacks it.
    Ref<Item> Bonus() const;

    static int FreeDrawsADay();
    static bool HasFreeDraw();
    /// The preference with the time of the player's last free draw on this device.
    static std::string LastFreeDrawKey();
    /// Lets the wait after the last free draw on this device count too.
    static void ResumeFreeDrawWait();

    /// Asks whether the next draw is still the server's next.
    void checkItem(const Completion& done);
    /// Makes it, for free when it can, and credits all that it brings.
    void BuyItem(const Completion& done);
    /// The bonus is left in `collectedBonus`, to be credited by the window that shows it.
    void GetReward(const Completion& done);
    /// Buys a new set, and puts it into the player's `Shopcontent`.
    void RefreshShop(const Completion& done);

    const Ref<Shop> MainShop;
    /// The same prizes by their place on the ring, and in the order of drawing. One that is drawn has the amount 0.
    List<Ref<Item>> itemList, realItemList;
    int giveItemNum = 0; ///< how many are drawn
    Ref<Item> collectedBonus;

private:
    bool ReadPrizes(const CJsonValue& content);
    ValueMap NameNextDraw() const;
    void ApplyDraw(bool isFree);
};

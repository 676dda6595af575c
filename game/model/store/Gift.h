#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Item;
namespace engine {
class Texture;
}

/// A bundle of items that is sold for gems: one of the server's timed packs, a VIP pack, or the tutorial's.
class Gift : public Record {
public:
    static constexpr int newcomerIndex = -1;

    Gift() = default;
    explicit Gift(const CJsonValue& entry);
    static bool IsComplete(const CJsonValue& entry);
    /// From its row of the table "vip_gift".
    static Ref<Gift> ForVip(int rowID);
    static Ref<Gift> ForNewcomer();

    // The whole seconds until it is listed, until it can be bought, and until its sale ends; negative afterwards.
    int ADStartTimer() const { return SecondsUntil(ADStart); }
    int ADTimer() const { return SecondsUntil(ADTime); }
    int EndTimer() const { return SecondsUntil(EndTime); }
    bool IsActive() const { return ADStartTimer() <= 0 && EndTimer() > 0; }
    /// The purchases that are left to the player; negative for a pack without a limit.
    int FakeAmount() const;

    /// The gems follow the reply, and the items are left in `buyItemList` for the screen to credit. `isLocal` is for
    /// the VIP packs.
    void BuyGift(const Completion& OnFinish, bool isLocal = false);
    /// Hands over its large picture, at once or when that has been fetched.
    void CheckTexture(const Callback<void(Ref<Texture>)>& OnFinish) const;

    bool NewGuide = false;
    int Index = 0;
    std::string Name; ///< shown as it is
    std::string Url;  ///< of its picture
    std::string IconUrl;
    int Price = 0, OriginPrice = 0;
    DateTime ADStart, ADTime, EndTime; ///< on the server's calendar
    int Amount = 0;                    ///< how often a player may buy it
    int VipRequest = 0;
    List<Ref<Item>> ItemList;
    List<Ref<Item>> buyItemList;

private:
    static int SecondsUntil(DateTime time);
    void ReadPurchase(const CJsonValue& reply);
};

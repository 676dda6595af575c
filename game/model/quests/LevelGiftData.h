#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Item;

/// A gift pack of the server's catalogue, which is offered once the player meets its condition.
class LevelGiftData : public Record {
public:
    /// The values of `PriceType`.
    enum Payment { storeProduct, gems, coins };

    LevelGiftData() = default;
    explicit LevelGiftData(const CJsonValue& row);

    int ID = 0;
    int Sequence = 0;   ///< its place in the window
    int AppearType = 0; ///< a `QuestType`
    int AppearParam = 0;
    int AppearValue = 0;
    int RewardID = 0; ///< counts when `m_RewardList` is empty
    int PriceType = storeProduct;
    int TablePrice = 0;                    ///< in gems or coins
    int Amount = 0;                        ///< how often it can be bought
    int LimitTime = 0;                     ///< the seconds from its appearing; negative for no limit
    std::string TitleID, ContentID, TipID; ///< keys of texts
    double Price_Real = 0;
    double Discount = 0;
    std::string InventoryIcon; ///< an icon's name, or a web address
    std::string GoogleID;      ///< "0": not offered
    std::string AppleID;
    std::string Big_Icon, Big_Icon_CN, Big_Icon_US, Big_Icon_JP, Big_Icon_KR;
    int AddVip = 0;
    int AddGem = 0;              ///< what it adds to `ChargeMoney`
    int IsQuery = 0;             ///< 1: the platform's store is asked for its price
    int Page = 0;                ///< its tab; the packs of 2 and 3 never sell out
    DateTime StartTime, EndTime; ///< on the server's calendar
    int DailyReward = 0;         ///< above 0, it also starts a daily pack
    List<Ref<Item>> m_RewardList;
};

#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/time/DateTime.h"
#include "game/model/shops/ShopBlock.h"
#include "game/rules/ShopRules.h"

class CJsonValue;

/// A shop: its row of the table "ShopSetting", and the goods that it offers now.
///
/// The server chooses the goods, and the player keeps them as it sent them, in `Shopcontent`. A screen makes a `Shop`
/// and reads that content into it, again after each of the requests in ShopTrade.h, which keep it up to date.
class Shop : public Record {
public:
    /// A shop that the table lacks has no texts, times, prices or currency.
    explicit Shop(int shopID);

    void AddShopItem(int sortID, const std::string& itemID, int amount, int blackShopID = 0);
    /// Takes the rows, the refresh counter and the time of the goods.
    void ReadContent(const CJsonValue& content);

    /// Whether a refresh time has passed since the goods were laid out.
    bool IsDue() const;
    /// When new goods come next, on the server's calendar; nothing for a shop without refresh times.
    std::optional<DateTime> NextRefresh() const;
    ShopRefreshPrice NextRefreshPrice() const;
    /// One of the keeper's lines, by chance; empty without any.
    std::string RandomTalk() const;

    // From the table
    int ShopID;
    std::string ShopName, ShopHead, CoinIcon;
    CurrencyType CoinType = CurrencyType::None;
    List<std::string> ShopTalk;
    std::string ShopSound, ShopBackgroundSound, ShopOpenSound;
    float ShopBGM = 0; ///< the music's volume
    int RequireLV = 0, DesireVip = 0;
    List<int> Refresh_Price;
    List<int> refresh_time; ///< when new goods come, in minutes after midnight, ascending

    // From the server
    List<Ref<ShopBlock>> shopitemlist;
    std::int64_t m_LastUpdateTime = 0; ///< Unix seconds at which its goods were laid out
    int RefreshTimes = 0;              ///< the number of the next manual refresh

    // The lottery shop's own
    int SubType = 0;    ///< how its prizes lie on the ring
    int RewardID = 1;   ///< the bonus that comes next
    int RewardTime = 0; ///< the draws made towards it

private:
    void _Init();
};

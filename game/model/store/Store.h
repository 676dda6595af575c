#pragma once
#include "game/foundation/Engine.h"
#include "game/rules/PurchaseLimit.h"

enum class StoreType { None, IAP, SDK, Item, IAP_LIMIT };

/// A product of the gem store as it is shown and bought: its row of the catalogue, in the player's language.
class Store {
public:
    /// Empty, and not on sale, when the catalogue has no such product.
    explicit Store(int id = 0);
    /// The products that this build offers the player, by rising id.
    static List<int> OnOffer();

    LimitState getLimitCase() const;
    int PurchasesLeft() const;
    /// The gems that the next purchase brings on top of `Amount`.
    int Bonus() const { return Free + (getLimitCase() == LimitState::InLimit ? m_limit.bonus : 0); }
    /// What a month card pays each day, such as "Gems ×100 + Sweep Ticket ×5".
    std::string DailyGiftsText() const;
    /// The gems that a growth fund pays by and by.
    int FundGems() const;

    int ID;
    std::string Name;
    StoreType m_Type = StoreType::None;
    std::string m_Icon, m_littleIcon;
    std::string m_ProductID;
    int Amount = 0, Free = 0;
    int VipID = 0; ///< above 0: a month card
    std::string Price, Price_Real;
    std::string First_Return; ///< empty without a bonus
    int m_Open = 0;
    PurchaseLimit m_limit;
    std::string m_stitle, m_scontent, m_sDetail; ///< keys of the confirmation's texts
    int m_iAddVip = 0;
};

#include "game/model/activities/ActivityShop.h"

#include "game/model/player/MainPlayer.h"

bool ActivityShopData::IsItemEnough() const {
    return std::ranges::all_of(m_Price,
                               [](const auto& part) { return ThePlayer().GetItemAmountByID(part.key) >= part.value; });
}

bool ActivityShop::IsActivityShopHint() const {
    return std::ranges::any_of(m_ShopData, [this](const auto& shop) { return IsActivityShopHint(shop.key); });
}

bool ActivityShop::IsActivityShopHint(int shopID) const {
    const Dictionary<int, int> bought = m_ShopRecord.valueOr(shopID);
    return std::ranges::any_of(m_ShopData.valueOr(shopID), [&bought](const Ref<ActivityShopData>& offer) {
        return bought.valueOr(offer->m_iIndex) < offer->m_iBuyCount && offer->IsItemEnough();
    });
}

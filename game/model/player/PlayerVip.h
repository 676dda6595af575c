#pragma once
#include "game/model/player/PlayerTopic.h"

class VipDailyInfo;

/// The player's VIP level, which paid money and VIP experience raise, and the packs that it brings each day.
class PlayerVip : public PlayerTopic<PlayerVip> {
public:
    void SetChargeMoney(int total);
    int VIPExp() const { return vip_exp; }
    void SetVIPExp(int total);
    static int makeVIP(int charge);
    static int MaxVIPLevel();
    bool IsMaxVIP() const;

    bool IsMaxVIPService(std::string_view service) const;
    /// The first VIP level that has more of the service than `value`; -1 when there is none.
    static int GetVIPServiceLevel(std::string_view service, int value);

    /// Loads `VipDailyGift`.
    void GetStoreVipInfo(const Completion& done);
    /// The same in the background.
    void RefreshVipPacks(const Completion& done);

    int charge_money = 0;
    int vip_exp = 0;

    Dictionary<int, Ref<VipDailyInfo>> VipDailyGift; ///< by pack
    int VIPDays = 0;
    bool isPrivilegeHint = false; ///< a VIP gift within reach was never bought

private:
    void SetVipTotal(int& field, int total);
    Result<> ReadVipPacks(const CJsonValue& reply);
};

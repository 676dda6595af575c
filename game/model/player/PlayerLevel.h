#pragma once
#include "game/model/player/PlayerTopic.h"

class VipDailyInfo;

/// The player's level and VIP level, and what they allow.
class PlayerLevel : public PlayerTopic<PlayerLevel> {
public:
    /// Where a gain of experience leads.
    struct ExpGain {
        int levelsGained = 0;
        unsigned exp = 0;    ///< within the level reached
        unsigned maxExp = 0; ///< what that level takes
        friend bool operator==(const ExpGain&, const ExpGain&) = default;
    };

    int Level() const { return level; }
    void SetLevel(int newLevel);
    unsigned EXP() const { return experience; }
    unsigned MaxEXP() const;
    int HeroMaxLevel() const;
    /// Whether the player has what that row of "system_open_level" asks for: its level, its stage and its switch.
    bool HasUnlocked(std::string_view feature) const;

    /// The stamina of a level-up is the server's to give. Without a cap the setting "MaxLevel" holds.
    void AddExp(unsigned exp);
    void AddExp(unsigned exp, int maxLevel);
    /// At the cap, and in the table's last row, the experience stops at the level's threshold.
    static ExpGain CalculateExp(int fromLevel, int maxLevel, unsigned exp, unsigned addedExp);

    int ChargeMoney() const { return charge_money; }
    void SetChargeMoney(int total);
    int VIPExp() const { return vip_exp; }
    void SetVIPExp(int total);
    int VIP() const { return makeVIP(vip_exp); }
    static int makeVIP(int charge);
    static int MaxVIPLevel();
    bool IsMaxVIP() const;

    /// A column of the VIP table as `int`, `float` or `std::string`; 0 or empty when the row or column is missing.
    template<class T = int> static T GetVIPService(int vipLevel, std::string_view service);
    template<class T = int> T GetVIPService(std::string_view service) const { return GetVIPService<T>(VIP(), service); }
    bool IsMaxVIPService(std::string_view service) const;
    /// The first VIP level that has more of the service than `value`; -1 when there is none.
    static int GetVIPServiceLevel(std::string_view service, int value);

    /// Loads `VipDailyGift`.
    void GetStoreVipInfo(const Completion& done);
    /// The same in the background.
    void RefreshVipPacks(const Completion& done);

    int level = 1;
    unsigned experience = 0;
    int charge_money = 0;
    int vip_exp = 0;

    Dictionary<int, Ref<VipDailyInfo>> VipDailyGift; ///< by pack
    int VIPDays = 0;
    bool isPrivilegeHint = false; ///< a VIP gift within reach was never bought

private:
    void SetVipTotal(int& field, int total);
    void FetchLevelUpMail(int reachedLevel);
    Result<> ReadVipPacks(const CJsonValue& reply);
};

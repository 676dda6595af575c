#pragma once
#include "game/model/player/PlayerTopic.h"
#include "game/rules/Currency.h"

/// The balances of all currencies. Screens and requests name one by its slot, tables and replies by its item id.
///
/// Every change is reported to the quests and the badges; `fnUpdateUI` is left to the caller. Nothing here asks the
/// server or refuses: a window checks the price before it sends the request, and the balance moves once the reply is
/// there, to what that says or by what the tables say.
class PlayerWallet : public PlayerTopic<PlayerWallet> {
public:
    using EMoney = ::EMoney;

    /// What is no slot reads as 0 and can't be changed.
    unsigned GetMoney(EMoney slot) const;
    void SetMoney(EMoney slot, unsigned amount);
    /// These stop at the ends of the range: use them for every gain and cost that the client computes.
    void AddMoney(EMoney slot, std::int64_t amount);
    void SpendMoney(EMoney slot, std::int64_t amount) { AddMoney(slot, -amount); }
    /// Takes free gems first, then bought ones.
    void SpendGems(std::int64_t amount);

    /// 0 for what is no slot.
    static int MoneyTypetoTable(EMoney slot);
    static EMoney TabletoMoneyType(int itemID) { return ItemIds::ToMoney(itemID); }

    unsigned ArenaCoin() const { return GetMoney(EMoney::eArena); }
    unsigned ExpeditionCoin() const { return GetMoney(EMoney::eExpedition); }
    unsigned GuildCoin() const { return GetMoney(EMoney::eGuild); }
    unsigned BlackCoin() const { return GetMoney(EMoney::eBlack); }
    unsigned AramCoin() const { return GetMoney(EMoney::eAram); }
    unsigned GachaCoin() const { return GetMoney(EMoney::eGacha); }
    unsigned MeltingMoney() const { return GetMoney(EMoney::eMelting); }
    unsigned Dust() const { return GetMoney(EMoney::eDust); }

    void SetArenaCoin(unsigned amount) { SetMoney(EMoney::eArena, amount); }
    void SetExpeditionCoin(unsigned amount) { SetMoney(EMoney::eExpedition, amount); }
    void SetGuildCoin(unsigned amount) { SetMoney(EMoney::eGuild, amount); }
    void SetBlackCoin(unsigned amount) { SetMoney(EMoney::eBlack, amount); }
    void SetAramCoin(unsigned amount) { SetMoney(EMoney::eAram, amount); }
    void SetGachaCoin(unsigned amount) { SetMoney(EMoney::eGacha, amount); }
    void SetMeltingMoney(unsigned amount) { SetMoney(EMoney::eMelting, amount); }
    void SetDust(unsigned amount) { SetMoney(EMoney::eDust, amount); }

    /// Free gems are about to turn out bought ones, which is neither a spending nor a gain.
    bool isDontAddGemUseSystem = false;
    /// The coins of bond level-ups that haven't been reported yet.
    int fetterCoin = 0;

private:
    friend class PlayerProfile;
    void ReadBalances(const CJsonValue& profile);
    void ReportSpending(EMoney slot, int amount);
    void ReportGain(EMoney slot, int amount);

    std::array<unsigned, static_cast<int>(EMoney::eCount)> m_iMoney{};
};

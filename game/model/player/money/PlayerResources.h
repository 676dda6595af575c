#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/player/PlayerTopic.h"
#include "game/rules/Recovering.h"

struct StaminaOffer;

/// What comes back with time: stamina, the boss's and the war's, skill points.
///
/// Nothing runs meanwhile. Every read first adds the points that are due by the server's clock, so a label that shows
/// one reads it again each second. A setter takes a reply's amount and its seconds to the next point. Countdowns are in
/// seconds, and 0 while the resource is full.
class PlayerResources : public PlayerTopic<PlayerResources> {
public:
    unsigned noUpdateStamina();
    /// For a reply to something that uses none.
    void CorrectStamina(unsigned amount, int seconds);
    /// A gain or cost that the client computes; a gain stops at the setting "MaxStamina". No redraw.
    void AddStamina(int points);
    /// Unlike the countdown it still runs at exactly the maximum.
    int StaminaTime();
    int StaminaCountDown();
    int AllStaminaCountDown();
    /// Whether that much more would stay within the setting "MaxStamina".
    bool CheckStamina(int added, bool showMessage);
    /// How many of `amount` items fit.
    int CheckConSumeStamina(int staminaPerItem, int amount);
    StaminaOffer NextStaminaOffer() const;
    /// Buys that offer; the caller has checked that the player may.
    void BuyStamina(const Completion& done);

    unsigned noUpdateBossStamina();
    void SetBossStamina(unsigned amount, int seconds);
    int BossStaminaCountDown();
    int AllBossStaminaCountDown();
    bool CheckBossStamina(int added, bool showMessage);

    unsigned noUpdateNationalWarsStamina();
    void SetNationalStamina(unsigned amount, int seconds);
    int NationalWarsStaminaCountDown();
    int AllNationalWarsStaminaCountDown();
    /// More can be bought only when none is left; tells the player otherwise.
    bool CheckNationalWarsStamina();
    /// How much a purchase would add.
    int AddNationalWarsStamina();
    void CostNationalStaminaOne();

    int SkillPoint();
    void SetSkillPoint(int amount, int seconds);
    /// When the next point comes; compare it with `ServerClock::ServerUtcTime`.
    DateTime SkillPointTime() const;
    int AllSkillPointCountDown();
    bool IsSkillPointFull(int added = 0);

    int FreeStaminaAmount();
    void SetFreeStamina(int packs, int seconds);
    int FreeStaminaCountDown(bool recount = true);
    bool IsFreeStamina() { return FreeStaminaAmount() > 0; }
    void LoadFreeStaminaRecord(const Completion& done);

    Event<void()> fnUpdateBossUI;
    Event<void()> fnUpdateNationalWarsUI;
    unsigned oldStamina = 0;     ///< before the last reward
    List<int> FreeStaminaRecord; ///< the offers taken today

protected:
    /// Refreshes the badges of what has become full or available since the last frame.
    void AnnounceRecovery();

private:
    friend class Player;
    friend class PlayerProfile;
    friend class PlayerLevel;
    friend class PlayerVip;
    void ReadStaminaPurchase(const CJsonValue& reply);
    void ReadResources(const CJsonValue& profile);
    /// Before a level or VIP level raises the limits: the time spent at the old ones has earned nothing.
    void SettleRecovery();
    Recovering::Rule StaminaRule() const;
    Recovering::Rule SkillPointRule() const;

    Recovering stamina;
    Recovering bossStamina;
    Recovering nationalWarsStamina;
    Recovering skillPoints;
    Recovering free_stamina;
    bool m_skillPointsWereFull = false;
    bool m_hadFreeStamina = false;
};

#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;

/// The stamina that the world boss has for itself, and that of the national wars. The account holds both; this gives
/// windows one way to read and to buy either.
class ModeStamina {
public:
    static const ModeStamina worldBoss, nationalWars;
    static const ModeStamina& Of(bool isNationalWars) { return isNationalWars ? nationalWars : worldBoss; }

    int SecondsToNextPoint() const;
    int SecondsToFull() const;

    /// The column of the table "vip" that tells how often it can be bought in a day.
    std::string AllowanceService() const;
    int Allowance() const;
    int PurchasesToday() const;
    /// Of the next purchase: its gems, and the points that it brings.
    int Price() const;
    int Gain() const;
    /// False, and the player is told, when there is too much left for a purchase.
    bool CheckRoom() const;
    void Buy(const Completion& done) const;

    /// Takes the amount and the time to the next point from a reply, if it has both.
    void Read(const CJsonValue& reply) const;

private:
    explicit constexpr ModeStamina(bool isNationalWars) : isNationalWars(isNationalWars) {}

    int& PurchaseCounter() const;

    bool isNationalWars;
};

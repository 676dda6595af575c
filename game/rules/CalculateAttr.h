#pragma once
#include "engine/core/Core.h"

using namespace engine;

enum class EMainAttr;

/// The formulas that turn the four main attributes into combat values. `MainAttrAddX` is what they add to X, and
/// `CalculateX` is the base value with that added. Mind the order of the arguments: it differs between formulas.
class CalculateAttr {
public:
    static int MainAttrAddAD(EMainAttr, int STR, int /*INT*/, int AGI, int /*VIT*/) {
        return roundHalfAway(STR * 0.625f + AGI * 0.125f);
    }
    static int MainAttrAddAP(EMainAttr, int /*STR*/, int INT, int AGI, int /*VIT*/) {
        return roundHalfAway(INT * 0.625f + AGI * 0.125f);
    }
    static float MainAttrAddAR(int STR, int INT, int VIT, int AGI) {
        return VIT * 0.625f + (STR * 0.125f + INT * 0.125f + AGI * 0.125f);
    }
    static float MainAttrAddMR(int INT, int /*STR*/, int AGI) { return INT * 0.375f + AGI * 0.125f; }
    static int MainAttrAddHP(EMainAttr, int STR, int VIT, int AGI, int INT) {
        return roundHalfAway(VIT * 8.f + AGI * 3.f + STR * 4.f + INT * 3.f);
    }
    static int MainAttrAddCRI(int INT, int AGI) { return roundHalfAway(INT * 0.125f + AGI * 0.25f); }
    static int MainAttrAddCR(int STR, int /*INT*/, int AGI, int VIT) {
        return roundHalfAway(STR * 0.0625f + AGI * 0.0625f + VIT * 0.1875f);
    }
    static int MainAttrAddARP(int AGI, int STR, int /*VIT*/) { return roundHalfAway(AGI * 0.25f + STR * 0.625f); }
    static int MainAttrAddMRP(int AGI, int INT, int /*VIT*/) { return roundHalfAway(AGI * 0.25f + INT * 0.25f); }

    static int CalculateAD(int AD, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT) {
        return SumWithinInt(AD, MainAttrAddAD(mainAttr, STR, INT, AGI, VIT));
    }
    static int CalculateAP(int AP, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT) {
        return SumWithinInt(AP, MainAttrAddAP(mainAttr, STR, INT, AGI, VIT));
    }
    /// These two are never below 0.
    static float CalculateAR(float AR, int STR, int INT, int VIT, int AGI) {
        return std::max(0.f, MainAttrAddAR(STR, INT, VIT, AGI) + AR);
    }
    static float CalculateMR(float MR, int INT, int STR, int AGI) {
        return std::max(0.f, MainAttrAddMR(INT, STR, AGI) + MR);
    }
    static int CalculateHP(int HP, EMainAttr mainAttr, int STR, int VIT, int AGI, int INT) {
        return SumWithinInt(HP, MainAttrAddHP(mainAttr, STR, VIT, AGI, INT));
    }
    static int CalculateCRI(int CRI, int INT, int AGI) { return SumWithinInt(CRI, MainAttrAddCRI(INT, AGI)); }
    static int CalculateCR(int CR, int STR, int INT, int AGI, int VIT) {
        return SumWithinInt(CR, MainAttrAddCR(STR, INT, AGI, VIT));
    }
    static int CalculateARP(int ARP, int AGI, int STR, int VIT) {
        return SumWithinInt(ARP, MainAttrAddARP(AGI, STR, VIT));
    }
    static int CalculateMRP(int MRP, int AGI, int INT, int VIT) {
        return SumWithinInt(MRP, MainAttrAddMRP(AGI, INT, VIT));
    }

    /// Draws whether a hit is critical. The attacker's chance and the defender's resistance are in thousandths.
    static bool IsCritical(int CRI, int CR) { return Random::shared().range(0, 1000) < std::int64_t{CRI} - CR; }

private:
    static int SumWithinInt(int base, int added) { return truncateToInt(static_cast<double>(base) + added); }
};

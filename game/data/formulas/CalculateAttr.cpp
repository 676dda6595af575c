/*
 * Weighs the main attributes with fixed factors and adds the result to a base value. Each
 * `CalculateX` goes through its `MainAttrAddX`, so a weight changed there changes both. The
 * integer values are rounded before they are added, while AR and MR stay fractional and are held
 * at 0 or above.
 */
#include "game/data/formulas/CalculateAttr.h"

namespace {

// A double holds the sum of two ints exactly, so the addition itself can't overflow before the
// result is brought back to int.
int SumWithinInt(int base, int added) { return truncateToInt(static_cast<double>(base) + added); }

} // namespace

int CalculateAttr::MainAttrAddAD(EMainAttr, int STR, int, int AGI, int) {
    return roundHalfAway(STR * 0.625f + AGI * 0.125f);
}

int CalculateAttr::MainAttrAddAP(EMainAttr, int, int INT, int AGI, int) {
    return roundHalfAway(INT * 0.625f + AGI * 0.125f);
}

float CalculateAttr::MainAttrAddAR(int STR, int INT, int VIT, int AGI) {
    return VIT * 0.625f + (STR * 0.125f + INT * 0.125f + AGI * 0.125f);
}

float CalculateAttr::MainAttrAddMR(int INT, int, int AGI) { return INT * 0.375f + AGI * 0.125f; }

// With VIT 10, AGI 5, STR 4 and INT 2 this gives 80 + 15 + 16 + 6 = 117.
int CalculateAttr::MainAttrAddHP(EMainAttr, int STR, int VIT, int AGI, int INT) {
    return roundHalfAway(VIT * 8.f + AGI * 3.f + STR * 4.f + INT * 3.f);
}

int CalculateAttr::MainAttrAddCRI(int INT, int AGI) { return roundHalfAway(INT * 0.125f + AGI * 0.25f); }

int CalculateAttr::MainAttrAddCR(int STR, int, int AGI, int VIT) {
    return roundHalfAway(STR * 0.0625f + AGI * 0.0625f + VIT * 0.1875f);
}

int CalculateAttr::MainAttrAddARP(int AGI, int STR, int) { return roundHalfAway(AGI * 0.25f + STR * 0.625f); }

int CalculateAttr::MainAttrAddMRP(int AGI, int INT, int) { return roundHalfAway(AGI * 0.25f + INT * 0.25f); }

int CalculateAttr::CalculateAD(int AD, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT) {
    return SumWithinInt(AD, MainAttrAddAD(mainAttr, STR, INT, AGI, VIT));
}

int CalculateAttr::CalculateAP(int AP, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT) {
    return SumWithinInt(AP, MainAttrAddAP(mainAttr, STR, INT, AGI, VIT));
}

// The floor applies to the sum, not to the base: an AR of -20 with 9.25 from the attributes gives
// 0.
float CalculateAttr::CalculateAR(float AR, int STR, int INT, int VIT, int AGI) {
    return std::max(0.f, MainAttrAddAR(STR, INT, VIT, AGI) + AR);
}

float CalculateAttr::CalculateMR(float MR, int INT, int STR, int AGI) {
    return std::max(0.f, MainAttrAddMR(INT, STR, AGI) + MR);
}

int CalculateAttr::CalculateHP(int HP, EMainAttr mainAttr, int STR, int VIT, int AGI, int INT) {
    return SumWithinInt(HP, MainAttrAddHP(mainAttr, STR, VIT, AGI, INT));
}

int CalculateAttr::CalculateCRI(int CRI, int INT, int AGI) { return SumWithinInt(CRI, MainAttrAddCRI(INT, AGI)); }

int CalculateAttr::CalculateCR(int CR, int STR, int INT, int AGI, int VIT) {
    return SumWithinInt(CR, MainAttrAddCR(STR, INT, AGI, VIT));
}

int CalculateAttr::CalculateARP(int ARP, int AGI, int STR, int VIT) {
    return SumWithinInt(ARP, MainAttrAddARP(AGI, STR, VIT));
}

int CalculateAttr::CalculateMRP(int MRP, int AGI, int INT, int VIT) {
    return SumWithinInt(MRP, MainAttrAddMRP(AGI, INT, VIT));
}

// The draw must fall below the difference: CRI 300 against CR 100 needs a draw under 200. The
// subtraction is done in 64 bits, since two extreme ints could overflow.
bool CalculateAttr::IsCritical(int CRI, int CR) { return Random::shared().range(0, 1000) < std::int64_t{CRI} - CR; }

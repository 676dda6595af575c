#pragma once
#include "game/data/DataTypes.h"

/// The formulas that turn the four main attributes into combat values. `MainAttrAddX` is what they add to X, and
/// `CalculateX` is the base value with that added. Mind the order of the arguments: it differs between formulas.
class CalculateAttr {
public:
    static int MainAttrAddAD(EMainAttr mainAttr, int STR, int INT, int AGI, int VIT);
    static int MainAttrAddAP(EMainAttr mainAttr, int STR, int INT, int AGI, int VIT);
    static float MainAttrAddAR(int STR, int INT, int VIT, int AGI);
    static float MainAttrAddMR(int INT, int STR, int AGI);
    static int MainAttrAddHP(EMainAttr mainAttr, int STR, int VIT, int AGI, int INT);
    static int MainAttrAddCRI(int INT, int AGI);
    static int MainAttrAddCR(int STR, int INT, int AGI, int VIT);
    static int MainAttrAddARP(int AGI, int STR, int VIT);
    static int MainAttrAddMRP(int AGI, int INT, int VIT);

    static int CalculateAD(int AD, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT);
    static int CalculateAP(int AP, EMainAttr mainAttr, int STR, int INT, int AGI, int VIT);
    /// These two are never below 0.
    static float CalculateAR(float AR, int STR, int INT, int VIT, int AGI);
    static float CalculateMR(float MR, int INT, int STR, int AGI);
    static int CalculateHP(int HP, EMainAttr mainAttr, int STR, int VIT, int AGI, int INT);
    static int CalculateCRI(int CRI, int INT, int AGI);
    static int CalculateCR(int CR, int STR, int INT, int AGI, int VIT);
    static int CalculateARP(int ARP, int AGI, int STR, int VIT);
    static int CalculateMRP(int MRP, int AGI, int INT, int VIT);

    /// Draws whether a hit is critical. The attacker's chance and the defender's resistance are in thousandths.
    static bool IsCritical(int CRI, int CR);
};

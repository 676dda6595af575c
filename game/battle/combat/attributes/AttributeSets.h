#pragma once
#include "game/data/DataTypes.h"

/// A wide result as an `int`; one that doesn't fit stops at the limit.
constexpr int LimitedToInt(std::int64_t number) {
    return static_cast<int>(std::clamp<std::int64_t>(number, INT32_MIN, INT32_MAX));
}

namespace Game {

enum class CharIntAttrType {
    MaxHP,
    MaxMP,
    MaxUC,
    STR,
    INT,
    AGI,
    VIT,
    HP_RECOVER,
    MP_RECOVER,
    ARP,
    MRP,
    CRI,
    CR,
    CRIADDamage,
    CRIAPDamage,
    CRIADDamageResist,
    CRIAPDamageResist,
    MaxArrow,
    AD,
    MoreAD,
    ADLifeSteal,
    AP,
    MoreAP,
    APLifeSteal,
    HPRecoverPerKill,
    MPRecoverPerKill,
    MaxResist,
    Aggro,
    DamageRate,
    DizzyResist,
    SlowResist,
    Max
};

enum class CharFloatAttrType { AtkSpeed, MoveSpeed, MoveAnimationSpeed, AtkRange, AR, MR, Max };

/// A number for each value of an enumeration, all 0 at first. A value that the enumeration lacks is logged; it reads as
/// 0 and can't be written.
template<class Index, class Number> class AttributeSet {
public:
    using AttrType = Index;

    Number GetValue(Index index) const { return Has(index) ? m_Attrs[static_cast<int>(index)] : 0; }
    void SetValue(Index index, Number value) {
        if (Has(index)) m_Attrs[static_cast<int>(index)] = value;
    }
    /// Integers wrap round, so that adding the opposite always restores what was there.
    void AddValue(Index index, Number value) {
        if (!Has(index)) return;
        Number& slot = m_Attrs[static_cast<int>(index)];
        if constexpr (std::integral<Number>) slot = static_cast<Number>(std::int64_t{slot} + value);
        else slot += value;
    }
    void ResetValues(Number value) { m_Attrs.fill(value); }
    void Clone(const AttributeSet& source) { *this = source; }

    friend bool operator==(const AttributeSet&, const AttributeSet&) = default;

private:
    static constexpr int count = static_cast<int>(Index::Max);

    static bool Has(Index index) {
        const int place = static_cast<int>(index);
        if (place >= 0 && place < count) return true;
        logErrorOnce("There is no attribute number ", place);
        return false;
    }

    std::array<Number, count> m_Attrs{};
};

using CharIntAttr = AttributeSet<CharIntAttrType, int>;
using CharFloatAttr = AttributeSet<CharFloatAttrType, float>;
/// In hundredths.
using ItemIntAttr = AttributeSet<ItemAttribute, int>;

} // namespace Game

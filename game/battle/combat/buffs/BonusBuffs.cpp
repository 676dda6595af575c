#include "game/battle/combat/buffs/BonusBuffs.h"

#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/skills/SkillTypes.h"
#include "game/battle/hud/HUDGameUI.h"

namespace Game {

namespace {

/// The two values of `Attr2` that name a fractional attribute.
constexpr int raisesMR = 7, raisesAR = 8;

std::optional<CharIntAttrType> RaisedAttribute(int number) {
    using enum CharIntAttrType;
    switch (number) {
    case 0: return STR;
    case 1: return INT;
    case 2: return AGI;
    case 3: return VIT;
    case 4:
    case 21: return HP_RECOVER;
    case 5:
    case 22: return MP_RECOVER;
    case 6: return CRI;
    case 10: return MaxArrow;
    case 13: return MoreAD;
    case 14: return MoreAP;
    case 15: return ARP;
    case 16: return MRP;
    case 17: return CRIADDamage;
    case 18: return CRIAPDamage;
    case 19: return MaxHP;
    case 20: return MaxMP;
    case 23: return AD;
    case 24: return AP;
    case 25: return Aggro;
    case 26: return DamageRate;
    case 27: return CRIADDamageResist;
    case 28: return CRIAPDamageResist;
    case 29: return DizzyResist;
    case 30: return SlowResist;
    default: return std::nullopt;
    }
}

bool MovesMaxHP(CharIntAttrType attribute) {
    using enum CharIntAttrType;
    return attribute == MaxHP || attribute == STR || attribute == INT || attribute == AGI || attribute == VIT;
}

} // namespace

void AttrBuff::Apply() {
    value = Stacked(ValueOf(Attr1, Value));
    if (const Ref<HUDGameUI> hud = BattleHUD(); hud && EffectType == PassiveTypes::AttributeWithIcon)
        hud->WorldBossAddIcon(Owner, StringAttr1);
    Change(value);
    // A larger quiver comes filled, and the arrows stay when it goes.
    if (RaisedAttribute(Attr2) == CharIntAttrType::MaxArrow)
        OwnerAttr().SetArrow(std::int64_t{OwnerAttr().Arrow()} + Stacked(Value));
}

void AttrBuff::TakeBack() {
    if (const Ref<HUDGameUI> hud = BattleHUD(); hud && EffectType == PassiveTypes::AttributeWithIcon)
        hud->WorldBossCloseIcon(Owner, StringAttr1);
    Change(-std::int64_t{value});
}

void AttrBuff::Change(std::int64_t amount) {
    CharacterAttribute& attributes = OwnerAttr();
    if (Attr2 == raisesMR || Attr2 == raisesAR)
        return attributes.m_bonusFloatAttr.AddValue(Attr2 == raisesMR ? CharFloatAttrType::MR : CharFloatAttrType::AR,
                                                    static_cast<float>(amount));
    const std::optional<CharIntAttrType> attribute = RaisedAttribute(Attr2);
    if (!attribute) return;

    // A gauge stays as full as it was when its maximum moves.
    const float health = attributes.GetHPPercentage(), mana = attributes.GetMPPercentage();
    attributes.m_bonusIntAttr.AddValue(*attribute, amount);
    if (MovesMaxHP(*attribute)) attributes.SetHPPercentage(health);
    if (attribute == CharIntAttrType::MaxMP) attributes.SetMPPercentage(mana);
}

int DefUpBuff::GetAtrValue(int attribute) const {
    constexpr int plainValue = 4;
    if (attribute == plainValue) return Value;
    if (attribute < 0 || attribute > plainValue) return 0;
    return LimitedToInt(std::int64_t{OwnerAttr().m_oriIntAttr.GetValue(*RaisedAttribute(attribute))} * Value / 100);
}

void DefUpBuff::Change(float amount) {
    if (EffectType == 0) OwnerAttr().m_bonusFloatAttr.AddValue(CharFloatAttrType::AR, amount);
    if (EffectType == 1) OwnerAttr().m_bonusFloatAttr.AddValue(CharFloatAttrType::MR, amount);
}

void AttackSpeedUpBuff::Change(float amount) {
    if (Attr1 == 1) OwnerAttr().m_bonusFloatAttr.AddValue(CharFloatAttrType::AtkSpeed, amount);
    if (Attr1 == 2) OwnerAttr().m_bonusFloatAttr.AddValue(CharFloatAttrType::MoveSpeed, amount);
}

} // namespace Game

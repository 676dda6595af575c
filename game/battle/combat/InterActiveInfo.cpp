#include "game/battle/combat/InterActiveInfo.h"

namespace {

using HitKeys = InterActiveInfo::InterActiveInfoKeys;

/// Reads the members of a record's travelling form, and remembers whether one was senseless.
class HitFormReader {
public:
    explicit HitFormReader(const ValueMap& form) : form(form) {}

    int Integer(const char* key) {
        const Value* value = form.find(key);
        return value ? Checked(parseInt(value->text())) : 0;
    }
    float Number(const char* key) {
        const Value* value = form.find(key);
        return value ? Finite(*value) : 0;
    }
    Vec3 Vector(const char* key) {
        const Value* value = form.find(key);
        return value ? Vec3{Finite((*value)["x"]), Finite((*value)["y"]), Finite((*value)["z"])} : Vec3();
    }
    template<class T> T Between(const char* key, T first, T last) {
        const T value = static_cast<T>(Integer(key));
        isSound &= value >= first && value <= last;
        return value;
    }

    bool isSound = true;

private:
    template<class T> T Checked(std::optional<T> read) {
        isSound &= read.has_value();
        return read.value_or(0);
    }
    float Finite(const Value& value) {
        const float number = Checked(parseFloat(value.text()));
        isSound &= std::isfinite(number);
        return number;
    }

    const ValueMap& form;
};

} // namespace

ValueMap InterActiveInfo::ToData() const {
    ValueMap data;
    const auto addUnlessZero = [&data](const char* key, auto number) {
        if (number != decltype(number)()) data[key] = number;
    };
    addUnlessZero(HitKeys::Type, m_Type);
    if (m_AnimationID != AnimationID::NONE && m_AnimationID != AnimationID::VOID)
        data[HitKeys::AnimationID] = m_AnimationID;
    addUnlessZero(HitKeys::Damage, m_iDamage);
    addUnlessZero(HitKeys::HealHP, m_iHealHP);
    addUnlessZero(HitKeys::HealSP, m_iHealSP);
    addUnlessZero(HitKeys::HealUC, m_iHealUC);
    addUnlessZero(HitKeys::Distance, m_fDistance);
    addUnlessZero(HitKeys::HitbackSpeed, m_fHitbackSpeed);
    if (m_vForward != Vec3())
        data[HitKeys::Forward] = ValueMap{{"x", m_vForward.x}, {"y", m_vForward.y}, {"z", m_vForward.z}};
    if (!m_sHitSFXName.empty()) data[HitKeys::HitSFXName] = m_sHitSFXName;
    if (!m_sHitSound.empty()) data[HitKeys::HitSound] = m_sHitSound;
    data[HitKeys::DamageType] = m_eDamageType;
    if (m_bCritical) data[HitKeys::Critical] = 1;
    if (m_bShowDamageBoard) data[HitKeys::ShowDamageBoard] = 1;
    if (m_bShowResistDamageStr) data[HitKeys::ShowResistDamageStr] = 1;
    return data;
}

std::optional<InterActiveInfo> InterActiveInfo::GetData(const ValueMap& data) {
    HitFormReader read(data);
    InterActiveInfo info;
    info.m_Type = read.Between(HitKeys::Type, InterActType::NONE, InterActType::HEAL);
    info.m_AnimationID = read.Between(HitKeys::AnimationID, AnimationID::VOID, AnimationID::COUNT + -1);
    info.m_iDamage = read.Integer(HitKeys::Damage);
    info.m_iHealHP = read.Integer(HitKeys::HealHP);
    info.m_iHealSP = read.Integer(HitKeys::HealSP);
    info.m_iHealUC = read.Integer(HitKeys::HealUC);
    info.m_fDistance = read.Number(HitKeys::Distance);
    info.m_fHitbackSpeed = read.Number(HitKeys::HitbackSpeed);
    info.m_vForward = read.Vector(HitKeys::Forward);
    info.m_sHitSFXName = data.valueOr(HitKeys::HitSFXName).text();
    info.m_sHitSound = data.valueOr(HitKeys::HitSound).text();
    info.m_eDamageType = read.Between(HitKeys::DamageType, EDamageType::Normal, EDamageType::Magic);
    info.m_bCritical = data.contains(HitKeys::Critical);
    info.m_bShowDamageBoard = data.contains(HitKeys::ShowDamageBoard);
    info.m_bShowResistDamageStr = data.contains(HitKeys::ShowResistDamageStr);
    if (!read.isSound) return std::nullopt;
    return info;
}

// The form in which a movement travels to another device.
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/dungeon/navigation/geometry/ShapeNumbers.h"

namespace {

using MoveKeys = MovableCharacter::MovableKeys;
template<class T> using MoveField = std::pair<const char*, T MovableCharacter::*>;

constexpr MoveField<Vec3> travellingVectors[] = {{MoveKeys::currPos, &MovableCharacter::currPos},
                                                 {MoveKeys::Direction, &MovableCharacter::DirectionVector},
                                                 {MoveKeys::Joystick, &MovableCharacter::JoystickDirectionVector},
                                                 {MoveKeys::APControl, &MovableCharacter::APControlDirectionVector},
                                                 {MoveKeys::AI, &MovableCharacter::AI_DirectionVector},
                                                 {MoveKeys::Motion, &MovableCharacter::MotionDirectionVector}};
constexpr MoveField<float> travellingNumbers[] = {{MoveKeys::HitBackStep, &MovableCharacter::hitBackStep},
                                                  {MoveKeys::HitBackLength, &MovableCharacter::hitBackLength},
                                                  {MoveKeys::HitBackTime, &MovableCharacter::m_fHitBackTime},
                                                  {MoveKeys::HitBackSpeed, &MovableCharacter::m_vHicBackSpeed},
                                                  {MoveKeys::HitBackDistance, &MovableCharacter::m_fHitBackDistance}};

} // namespace

ValueMap MovableCharacter::ToData() const {
    ValueMap data;
    for (const auto& [key, field] : travellingVectors) data[key] = ShapeNumbers::VectorForm(this->*field);
    data[MoveKeys::HitBacking] = m_bHitBacking ? "True" : "False";
    data[MoveKeys::HitBackDirection] = ShapeNumbers::VectorForm(hitBackDirection);
    for (const auto& [key, field] : travellingNumbers) data[key] = this->*field;
    return data;
}

Result<> MovableCharacter::SyncData(const Value& data) {
    const std::optional<Vec3> backward = ShapeNumbers::ReadVector(data[MoveKeys::HitBackDirection]);
    const Value& flag = data[MoveKeys::HitBacking];
    bool isWhole = backward && (flag == Value("True") || flag == Value("False"));
    for (const auto& [key, field] : travellingVectors) isWhole &= ShapeNumbers::ReadVector(data[key]).has_value();
    for (const auto& [key, field] : travellingNumbers) isWhole &= ShapeNumbers::Read(data[key]).has_value();
    if (!isWhole) return Failure{"A movement lacks one of its values."};

    for (const auto& [key, field] : travellingVectors) this->*field = *ShapeNumbers::ReadVector(data[key]);
    for (const auto& [key, field] : travellingNumbers) this->*field = *ShapeNumbers::Read(data[key]);
    m_bHitBacking = flag == Value("True");
    hitBackDirection = *backward;
    return {};
}

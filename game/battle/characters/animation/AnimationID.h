#pragma once

/// The slots of a character's motions. A row of the table "pose" names the take for each slot from 0 up; the negative
/// values have no take.
enum class AnimationID {
    VOID = -3,
    HIT_MOVE = -2,
    NONE = -1,
    WAIT,
    MOVE,
    DEAD,
    DEAD_WAIT,
    DEAD_REVIVE,
    HIT_BACK,
    HIT_AIR_UP,
    HIT_AIR_STAY,
    HIT_AIR_DOWN,
    HIT_AIR_DOWN_WAIT,
    DODGE,
    DODGE_ATTACK,
    SECOND_DODGE,
    ATTACK_01,
    ATTACK_02,
    ATTACK_03,
    ATTACK_04,
    ATTACK_05,
    ATTACK_06,
    ATTACK_07,
    ATTACK_08,
    ATTACK_09,
    ATTACK_10,
    SKILL_01,
    SKILL_02,
    SKILL_03,
    SKILL_04,
    POP_01,
    POP_02,
    OUT_01,
    EMO_01,
    EMO_02,
    OPEN_CHEST,
    WINNINGPOSE,
    BOSSIN,
    SkillCtrlPose,
    MOVE2,
    EXCHANGE_IN,
    EXCHANGE_OUT,
    COUNT
};

/// The slot that many places on: `AnimationID::ATTACK_01 + 2` is the third blow of the combo.
constexpr AnimationID operator+(AnimationID first, int steps) {
    return static_cast<AnimationID>(static_cast<int>(first) + steps);
}
constexpr int operator-(AnimationID slot, AnimationID first) {
    return static_cast<int>(slot) - static_cast<int>(first);
}

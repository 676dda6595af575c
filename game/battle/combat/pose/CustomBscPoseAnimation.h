#pragma once
#include "game/battle/characters/animation/CharAnimation.h"

/// Plays the one take of a pose model, in the slot `WAIT`. It has only the take's events, over the take's own length: a
/// visible model moves by itself.
class CustomBscPoseAnimation : public AnimationHandler {
public:
    using FnOnAniEventCallBack = CharAnimation::FnOnAniEventCallBack;
    /// The places in `m_BscCallBacks`.
    enum BscCallBack { AttackPoint, FlyItem, PreAttackPoint };
    static constexpr AnimationID CustomBscPoseAnimeID = AnimationID::WAIT;

    void Init(std::string_view poseName, const Ref<IController>& caster);
    /// Only warns: a pose model has no row of the table "pose".
    void Init(int poseID, const Ref<::CharController>& character) override;

    using AnimationHandler::IsPlaying;
    bool PlayA(AnimationID id, float attackSpeed, bool force, EWrapMode wrap) override;
    bool IsPlaying(AnimationID id) override;
    float AnimationSpeed() const { return m_fAnimationSpeed; }
    void SetAnimationSpeed(float speed);
    void ChangeAnimationSpeed(float speed) override;

    void OnEventAttackPoint(const ClipEvent& event) { Forward(AttackPoint, event); }
    void OnEventFlyItem(const ClipEvent& event) { Forward(FlyItem, event); }
    void OnPreEventAttackPoint(const ClipEvent& event) { Forward(PreAttackPoint, event); }

    List<FnOnAniEventCallBack> m_BscCallBacks = List<FnOnAniEventCallBack>(PreAttackPoint + 1);
    /// The take has run out.
    CharAnimation::FnOnMotionEnd OnMotionEnd;
    /// The blows of the take.
    int HitCount = 0;

private:
    static const Type description;

    void CharAnimationUpdate() override;
    void Forward(BscCallBack slot, const ClipEvent& event);
    /// For the events that only mean something to a character.
    void Ignore(const ClipEvent&) {}

    /// Nothing when the take is missing or senseless.
    Ref<ClipState> take;
};

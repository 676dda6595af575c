#include "game/battle/combat/pose/CustomBscPoseAnimation.h"

#include "engine/animation/ClipPlayer.h"
#include "game/battle/characters/actors/IController.h"
#include "game/data/CommonData.h"
#include "game/data/bsc/BscDataParser.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE(CustomBscPoseAnimation, OnEventAttackPoint, OnEventFlyItem, OnPreEventAttackPoint,
         ("OnEventCameraShake", &Self::Ignore), ("OnEventCameraShake2", &Self::Ignore), ("OnEventHold", &Self::Ignore),
         ("OnEventInvincible", &Self::Ignore), ("OnEventSkillEffect", &Self::Ignore),
         ("OnEventCameraAnimation", &Self::Ignore), ("OnEventMonstersHide", &Self::Ignore),
         ("OnEventCameraCullingMask", &Self::Ignore), ("OnEventUICameraCullingMask", &Self::Ignore), ("private"),
         m_BscCallBacks, OnMotionEnd, HitCount, take)

void CustomBscPoseAnimation::Init(std::string_view poseName, const Ref<IController>& caster) {
    owner = caster;
    SetPlayingAnimationID(AnimationID::NONE);
    m_Animation->defaultClip.clear();
    m_Animation->playsAutomatically = false;

    const Ref<BscFullData> records = TheTables().BscData().mFullDataList.valueOr(poseName);
    if (!records || !IsPlayableTake(*records)) return;
    take = m_Animation->addClip(CreateFakeAnimationClip(records->CustomPoseLength()),
                                MakeEventName_(records->mActionName));
    SetDefaultSetting(*take);
    AddAnimationEvent_(*records, *m_Animation);
    SetHitRangeAndFlyitemFlag(static_cast<int>(CustomBscPoseAnimeID), *records);
    for (const BscData& kind : records->mDataList)
        if (kind.mDataType == BscDataType::Hit) HitCount = kind.mFrameDataList.size();
}

void CustomBscPoseAnimation::Init(int /*poseID*/, const Ref<::CharController>& /*character*/) {
    DebugFight::LogWarning("u should use CustomBscPoseAnimation Init (string poseName) instead");
}

bool CustomBscPoseAnimation::PlayA(AnimationID id, float attackSpeed, bool force, EWrapMode /*wrap*/) {
    if (!force && IsPlaying(id)) return false;
    const bool hasTake = take && id == CustomBscPoseAnimeID;
    // Also without a take, so that the model still ends with its caster.
    setEnabled(true);
    if (hasTake) {
        ReleaseSomeBSCAssets(id);
        m_Animation->stop(take->name);
        take->speed = m_fAnimationSpeed * attackSpeed;
        take->wrap = Wrap::once;
        m_Animation->play(take->name);
    } else if (PlayingAnimationID() != id) {
        DebugFight::LogWarning("Animation ID (", enumeratorName(id), ") Take Name is Empty!");
    }
    SetPlayingAnimationID(id);
    ResetArtMove();
    return hasTake;
}

bool CustomBscPoseAnimation::IsPlaying(AnimationID id) {
    return take && id == CustomBscPoseAnimeID && id == PlayingAnimationID() && take->isPlaying() &&
           take->progress() < 1;
}

void CustomBscPoseAnimation::SetAnimationSpeed(float speed) {
    m_fAnimationSpeed = speed;
    ChangeAnimationSpeed(speed);
}

void CustomBscPoseAnimation::ChangeAnimationSpeed(float speed) {
    if (take) take->speed = speed;
    SetSFXsSpeed(speed);
}

void CustomBscPoseAnimation::CharAnimationUpdate() {
    if (m_fAnimationSpeed != 0 && !IsPlaying(PlayingAnimationID()))
        OnMotionEnd.callIfSet(PlayingAnimationID(), AnimationID::NONE);
}

void CustomBscPoseAnimation::Forward(BscCallBack slot, const ClipEvent& event) {
    if (m_BscCallBacks[slot]) m_BscCallBacks[slot](*TheTables().BscData().GetBscFrameData(event));
}

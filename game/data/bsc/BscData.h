#pragma once
#include "game/foundation/Engine.h"

/// The kinds of events that a take can hold. docs/data.md tells what their parameters mean.
enum class BscDataType {
    None,
    Hit,
    Sound,
    SFX,
    CameraShake,
    CameraShake2,
    Hold,
    Invincible,
    Muso,
    Take,
    FlyItem,
    Count,
    Weapon,
    Trail,
    Drag,
    Pause,
    GhostEffect,
    Twinkle,
    Speed,
    Event,
    CameraAnimation,
    MonstersHide,
    CameraCullingMask,
    UICameraCullingMask,
    SkillEffect
};

/// One event of a take. Everyone who plays the take shares it, and sees what another writes into it.
class BscFrameData : public Object {
public:
    bool isFlyItem = false; ///< set by whoever launches a projectile from it
    float Frame = 0;        ///< seconds from the start of the take

    int IP1 = 0, IP2 = 0, IP3 = 0, IP4 = 0, IP5 = 0, IP6 = 0, IP7 = 0, IP8 = 0;
    int IP9 = 0, IP10 = 0, IP11 = 0, IP12 = 0, IP13 = 0, IP14 = 0, IP15 = 0, IP16 = 0;
    float FP1 = 0, FP2 = 0, FP3 = 0, FP4 = 0, FP5 = 0, FP6 = 0, FP7 = 0, FP8 = 0, FP9 = 0, FP10 = 0;
    /// In the text of a `FlyItem` the first two are exchanged, so that `SP1` is the hit effect as in a `Hit`.
    std::string SP1, SP2, SP3, SP4, SP5;

    /// The same values as the text gave them, which tells a 0 from a value left out.
    std::optional<float> frame;
    std::array<std::optional<int>, 16> ip;
    std::array<std::optional<float>, 10> fp;
    std::array<std::optional<std::string>, 5> sp;
};

/// The events of one kind in a take.
struct BscData {
    BscDataType mDataType = BscDataType::None;
    List<Ref<BscFrameData>> mFrameDataList;
};

/// A take: an animation clip with its events. Its first list describes the take itself.
class BscFullData : public Object {
public:
    const std::string& STakeName() const { return mActionName; }
    /// The name of the clip.
    const std::string& TakeName() const { return First().SP1; }
    /// The length of the empty clip that stands in for a missing one, in seconds.
    float CustomPoseLength() const { return First().FP1; }
    /// When the motion may be interrupted, and how long a held skill loops; 0 stands for the clip's length.
    float UsingTime() const { return First().FP2; }
    float LoopingTime() const { return First().FP3; }

    std::string mActionName;
    List<BscData> mDataList;

private:
    const BscFrameData& First() const {
        static const BscFrameData none;
        return mDataList.empty() || mDataList[0].mFrameDataList.empty() ? none : *mDataList[0].mFrameDataList[0];
    }
};

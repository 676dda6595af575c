#pragma once
#include "game/ui/framework/CUIWindow.h"

class HeadIcon;
class RowPool;
struct ClearWorldBossData;

/// What a battle has done to the world boss: the damage counts up, and then the boss's health sinks by as much. It is a
/// panel of the result window, and can be opened as a window too.
class UIClearBoss : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIClearBoss";

    /// The count begins when the battle's report has been answered.
    void Init();
    void Initialize() override { Init(); }
    void OnDestroy() override;

    Ref<SceneObject> topRight, bossinfo, finalKilledObject;
    Ref<Label> damageLabel, bossNameLabel, bossHPLabel, tooLateLabel;
    Ref<HeadIcon> heroIcon;
    Ref<Picture> bossTexture;
    Ref<Sprite> bossHPSprite;
    /// What the last blow has earned.
    Ref<RowPool> _ItemSlot;

private:
    static const Type description;

    Routine Count();
    /// Hands `show` the numbers from one to the other, and the last one exactly.
    Routine CountForASecond(std::int64_t from, std::int64_t to, Callback<void(std::int64_t)> show);
    void CheckFinalKill(const ClearWorldBossData& clear);
    void SetBossInfor(std::int64_t health);
    void StopSoundEXP();

    Ref<AudioObject> m_SoundExp;
};

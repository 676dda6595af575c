#include "game/ui/screens/inventory/enhance/UIEnchanceMotion.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/items/Item.h"
#include "game/ui/screens/inventory/UIEquipment.h"

DESCRIBE(UIEnchanceMotion, m_Equipment, TapArea, m_Aniamtion, ("private"), m_bWaitResult, m_bSuccesss,
         m_bReslutFinished, m_fnOnEnd)

void UIEnchanceMotion::Init(const Ref<Item>& item, int level) {
    const Action onTap{this, &UIEnchanceMotion::OnClickEvent};
    TapArea->onClick.set(onTap);
    m_Equipment->SetEquipment(item, level, onTap);
    GameSoundManager::Instance()->PlaySoundVoice("Voice_UIEnchance_work");
    run(Perform());
}

void UIEnchanceMotion::SetResult(bool success, const Action& onFinished) {
    m_bSuccesss = success;
    m_fnOnEnd = onFinished;
    m_bWaitResult = false;
}

Routine UIEnchanceMotion::Perform() {
    m_Aniamtion->play("UIenchance_motion_3");
    while (m_Aniamtion->isPlaying() || m_bWaitResult) co_await nextFrame();

    GameSoundManager::Instance()->PlaySoundUI(m_bSuccesss ? "UI_Enchance_motion_Success" : "UI_Enchance_motion_hit01");
    m_Aniamtion->play(m_bSuccesss ? "UIenchance_motion_3s" : "UIenchance_motion_3f");
    while (m_Aniamtion->isPlaying()) co_await nextFrame();

    m_Equipment->RefreshEquipment(Ref(m_Equipment->Equipment()));
    m_bReslutFinished = true;
    m_fnOnEnd.callIfSet();
}

void UIEnchanceMotion::OnClickEvent() {
    if (m_bReslutFinished) return OnClose();
    for (const Ref<ClipState>& clip : m_Aniamtion->states())
        if (clip->isPlaying()) clip->setProgress(1);
}

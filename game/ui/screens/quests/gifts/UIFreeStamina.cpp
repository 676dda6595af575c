#include "game/ui/screens/quests/gifts/UIFreeStamina.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/player/money/PlayerResources.h"

DESCRIBE(UIFreeStamina, m_Chickens, m_ChickenButton, m_CountDown, ("private"), m_iPacks, m_iSeconds)

Ref<SceneObject> UIFreeStamina::Embed(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> panel = instantiate(Path, parent);
    for (const char* part : {"Frame", "Ribbon", "CloseButton", "Tip"}) panel->find(part)->setActive(false);
    panel->get<UIFreeStamina>()->Initialize();
    return panel;
}

void UIFreeStamina::Initialize() {
    m_ChickenButton->onClick += {this, &UIFreeStamina::Claim};
    update();
}

void UIFreeStamina::update() {
    const int packs = The<PlayerResources>().FreeStaminaAmount(),
              seconds = The<PlayerResources>().FreeStaminaCountDown(false);
    if (packs == m_iPacks && seconds == m_iSeconds) return;
    m_iPacks = packs;
    m_iSeconds = seconds;

    m_ChickenButton->setUsable(packs > 0);
    for (int i = 0; i < m_Chickens.size(); ++i) m_Chickens[i]->setActive(i < packs);
    const TimeSpan wait = TimeSpan::fromSeconds(seconds);
    const std::string clock = formatText("{0}:{1:D2}:{2:D2}", wait.hours(), wait.minutes(), wait.seconds());
    const bool isFull = packs >= TheTables().GetSettingInt("MaxFreeStamina");
    m_CountDown->setText(isFull ? "" : FillText("FreeStaminaNext", {{"%time", clock}}));
}

void UIFreeStamina::Claim() {
    StaticActivityQuest::TakeFreeStamina([] {
        GameSoundManager::Instance()->PlaySoundUI("UI_GetPower");
        PushNotification::Instance()->checkFreeStaminaNotify();
    });
}

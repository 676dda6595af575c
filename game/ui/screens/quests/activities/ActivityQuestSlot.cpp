#include "game/ui/screens/quests/activities/ActivityQuestSlot.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/ActivityQuest.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(ActivityQuestSlot, m_grid, m_content, m_value, m_btnLabel, notBtnLabel, Vip, VipChargelb, m_btn, VipChargeBtn,
         m_closeColor, m_notFullTargetColor, getBtnSprite, goBtnSprite, OpenStore)

namespace {

constexpr int leastVipRate = 2, mostVipRate = 10;

bool HasRateText(int rate) { return rate >= leastVipRate && rate <= mostVipRate; }

} // namespace

void ActivityQuestSlot::Init(const ActivityQuest& quest, const Action& onButton) {
    const bool isClosed = quest.isClose(), isReady = !isClosed && quest.isFullTarget() && quest.isGetOpen();
    const bool hasButton = isReady || (!isClosed && quest.guideType != QuestData::Guide::None);
    const bool hasVip = ThePlayer().VIP() >= quest.Vip;
    const int progress = isClosed || isReady ? quest.targetValue : quest.value();
    const bool countsSeconds = quest.m_staticActivityTargetType == ActivityQuest::BuiltInTarget::OnlineTime;
    m_content->setText(quest.content);
    m_value->setText(countsSeconds ? "" : concat(progress, '/', quest.targetValue));
    m_grid->ShowItems(quest.rewardList);

    m_btn->object().setActive(hasButton);
    m_btn->setNormalSprite(isReady ? getBtnSprite : goBtnSprite);
    m_btn->onClick.set(onButton);
    m_btnLabel->setText(isReady ? getRateBtnString(hasVip ? quest.VipRate : 0) : Translations::text("UI220005"));
    notBtnLabel->setText(hasButton ? "" : Translations::text(isClosed ? "UI220003" : "UI220002"));
    notBtnLabel->setColor(isClosed ? m_closeColor : m_notFullTargetColor);

    // Just before collecting, the note about the VIP share becomes the way to the store.
    const std::string vipNote = quest.Vip != 0 ? getVipString(quest.Vip, quest.VipRate) : "";
    VipChargeBtn->object().setActive(isReady && !hasVip);
    VipChargelb->setText(vipNote);
    Vip->setText(isReady && !hasVip ? "" : vipNote);
}

std::string ActivityQuestSlot::getVipString(int vip, int rate) {
    return HasRateText(rate) ? FillText(concat("UI", 220021 + rate - leastVipRate), {{"%number", vip}}) : "";
}

std::string ActivityQuestSlot::getRateBtnString(int rate) {
    return Translations::text(HasRateText(rate) ? concat("UI", 220030 + rate - leastVipRate) : "UI220004");
}

void ActivityQuestSlot::OpenStore() {
    using enum ShowWindowParam;
    ScreenLinks::GemStore.OpenOnce(eFullPage);
}

#include "game/ui/screens/heroes/UIHeroCountDown.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/heroes/HeroRequests.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"

DESCRIBE(UIHeroCountDown, m_Circle, m_TimerText, ("private"), m_Icon, m_ResetLabel, uiType, m_Max, m_endSeconds)

void UIHeroCountDown::Init(const Ref<UIHeroIcon>& icon, std::int64_t secondsLeft, std::int64_t fullSeconds,
                           TeamPurpose purpose) {
    m_Icon = icon;
    m_Max = std::max<std::int64_t>(fullSeconds, 1);
    m_endSeconds = Clocks::server() + static_cast<double>(secondsLeft);
    uiType = purpose;
    ShowSeconds(secondsLeft);
    if (secondsLeft <= 0) return;
    object().setActive(true);
    if (m_Icon && (IsExpedition() || IsAram())) m_Icon->SwitchEvent({this, &UIHeroCountDown::OfferToClear});
}

void UIHeroCountDown::SetResetLabel(const Ref<Label>& label) {
    if (!label) return;
    m_ResetLabel = label;
    ShowReset(SecondsLeft());
}

void UIHeroCountDown::update() {
    const std::int64_t secondsLeft = SecondsLeft();
    ShowSeconds(secondsLeft);
    ShowReset(secondsLeft);
}

// The millisecond keeps a rounding error from adding a second to a rest that has just been set.
std::int64_t UIHeroCountDown::SecondsLeft() const {
    return truncateToInt64(std::ceil(m_endSeconds - Clocks::server() - 0.001));
}

void UIHeroCountDown::ShowSeconds(std::int64_t secondsLeft) {
    if (secondsLeft <= 0) {
        if (m_Icon) m_Icon->SwitchEvent({});
        return object().setActive(false);
    }
    m_Circle->setFill(static_cast<float>(secondsLeft) / static_cast<float>(m_Max));
    m_TimerText->setText(HoursClockText(TimeSpan::fromSeconds(truncateToInt(secondsLeft))));
}

void UIHeroCountDown::ShowReset(std::int64_t secondsLeft) {
    if (m_ResetLabel) m_ResetLabel->setText(secondsLeft > 0 ? Translations::text("UI20122") : "");
}

std::int64_t UIHeroCountDown::Cost() const {
    const int setting = TheTables().GetSettingInt(IsExpedition() ? "ExpeditionHeroCostSceonds" : "ARAMHeroCostSceonds");
    const int secondsPerGem = std::max(setting, 1);
    return (std::max<std::int64_t>(SecondsLeft(), 0) + secondsPerGem - 1) / secondsPerGem;
}

int UIHeroCountDown::HeroID() const { return TheTables().mHeroTable.GetValue(m_Icon->m_iHeroID, "HeroDataMainID", 0); }

void UIHeroCountDown::OfferToClear() {
    const int cost = truncateToInt(Cost());
    if (cost == 0 || !CUIManager::CheckPrice(CurrencyType::Gem, cost)) return;
    const Action clear{this, [this, heroID = HeroID()] { Clear(heroID); }};
    if (const Ref<SceneObject> dialog = TheWindows().ShowDialog("", "", "", Translations::text("UI20123"), clear))
        dialog->get<WindowDialog>()->ShowCost({{CurrencyType::Gem, cost}});
}

// While the player made up their mind, the rest may have run out, or the icon been given to another hero.
void UIHeroCountDown::Clear(int heroID) {
    if (!m_Icon || HeroID() != heroID || Cost() == 0) return;
    const Action end{this, [this] {
                         m_endSeconds = 0;
                         update();
                     }};
    if (IsExpedition()) SendClearCD(Cost(), end);
    else SendAramClearCD(Cost(), uiType == TeamPurpose::ARAMGuild ? 1 : 0, end);
}

void UIHeroCountDown::SendClearCD(std::int64_t cost, const Completion& done) {
    HeroRequests::ClearExpeditionRest(HeroID(), cost, done);
}

void UIHeroCountDown::SendAramClearCD(std::int64_t cost, int state, const Completion& done) {
    HeroRequests::ClearAramRest(HeroID(), cost, static_cast<HeroRequests::AramRest>(state), done);
}

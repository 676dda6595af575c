#include "game/ui/screens/quests/gifts/UITraceBack.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/EndsInText.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/session/Prompts.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/quests/PageButton.h"

DESCRIBE(UITraceBack, Tabs, m_RewardItem, QuestRows, m_CountDown, m_Tip, m_RewardBuyFakePrice, m_RewardBuyPrice,
         m_RewardBuyButtonLabel, m_Reward, m_RewardReceive, m_RewardBuy, m_Quest, m_RewardBuyButton, m_QuestScroll,
         SendReceiveReward, SendBuyReward, ("private"), m_eCurType, m_iDay, m_bShowEnd)

namespace {

TraceBackRecord& Comeback() { return *ThePlayer().traceBackRecord; }

void OpenGemStore() {
    using enum ShowWindowParam;
    The<PlayerStore>().GetStore([] { ScreenLinks::GemStore.Open(eFullPage); });
}

} // namespace

void UITraceBack::Initialize() { RefreshUI(); }

void UITraceBack::RefreshUI() {
    m_iDay = The<PlayerProfile>().traceBackDay;
    constexpr const char* titles[] = {"UI270002", "UI270003", "UI270004"};
    Tabs->Show<PageButton>(3, [&](PageButton& tab, int i) {
        const auto choose = [this, i] {
            m_eCurType = i;
            RefreshUI();
        };
        const bool hasNews = i == Gift ? Comeback().IsGiftWaiting() : Comeback().HasClaimable(i);
        tab.Show({Translations::text(titles[i]), i == m_eCurType, hasNews, {this, choose}});
    });
    m_Reward->setActive(m_eCurType == Gift);
    m_Quest->setActive(m_eCurType != Gift);
    if (m_eCurType == Gift) ShowReward();
    else ShowQuest();
    updateTime();
}

void UITraceBack::ShowReward() {
    const PlayerProfile& profile = The<PlayerProfile>();
    const TableRow gift = TraceBackRecord::GiftRow(), pack = TraceBackRecord::PackRow();
    m_Tip->setText(gift ? FillText(gift.Get("Tip", ""), {{"%days", gift.Get("Deadline", 0)}}) : "");
    m_RewardItem->ShowItems(TraceBackRecord::ItemsOf(profile.traceBackReceive ? pack : gift));
    m_RewardReceive->setActive(!profile.traceBackReceive);
    m_RewardBuy->setActive(profile.traceBackReceive);
    m_RewardBuyFakePrice->setText(pack.Get("FakePrice", ""));
    m_RewardBuyPrice->setText(pack.Get("Price", ""));
    m_RewardBuyButtonLabel->setText(Translations::text(profile.traceBackBuy ? "UI270011" : "UI270010"));
    m_RewardBuyButton->setUsable(!profile.traceBackBuy);
}

void UITraceBack::ShowQuest() {
    auto& table = TraceBackRecord::TableOf(m_eCurType);
    const List<int> quests = Comeback().QuestsInOrder(m_eCurType);
    m_Tip->setText(quests.empty() ? "" : Translations::text(table.GetValue(table.GetIDList()[0], "Tip", "")));
    QuestRows->Show<Widget>(quests.size(), [&](Widget& row, int i) { FillQuestRow(row.object(), quests[i]); });
    m_QuestScroll->scrollToStart();
}

void UITraceBack::FillQuestRow(SceneObject& row, int questID) {
    const auto label = [&row](std::string_view path) { return row.find(path)->get<Label>(); };
    const TableRow quest = TraceBackRecord::TableOf(m_eCurType).Row(questID);
    const int state = Comeback().StateOf(m_eCurType, questID);
    const bool isClaimable = state == TraceBackRecord::claimable, isClaimed = state == TraceBackRecord::claimed;
    const bool hasButton = isClaimable || (m_eCurType == Charge && !isClaimed);
    label("Name")->setText(Translations::text(quest.Get("TitleID", "")));
    row.find("Grid")->get<RowPool>()->ShowItems(TheTables().GetRewardList(quest.Get("RewardID", 0)));
    label("State")->setText(hasButton ? "" : Translations::text(isClaimed ? "UI270013" : "UI270012"));
    label("State")->setColor(isClaimed ? Color::fromBytes(255, 148, 132) : Color::fromBytes(0, 234, 255));
    const int goal = m_eCurType == Charge ? quest.Get("Charge", 0) : 0;
    label("Progress")->setText(goal > 0 ? concat('(', std::min(goal, TraceBackRecord::Charged()), '/', goal, ')') : "");

    const Ref<Button> button = row.find("Button")->get<Button>();
    button->object().setActive(hasButton);
    button->setNormalSprite(isClaimable ? "ID_button_p01" : "ID_button_p03");
    label("Button/Label")->setText(Translations::text(isClaimable ? "UI270007" : "UI270014"));
    const auto claim = [this, questID] { Comeback().Claim(m_eCurType, questID, Action{this, &LiveWindow::Redraw}); };
    button->onClick.set(isClaimable ? Action{this, claim} : Action(OpenGemStore));
}

void UITraceBack::updateTime() {
    PlayerProfile& profile = The<PlayerProfile>();
    if (m_iDay != profile.traceBackDay) RedrawSoon();
    const TimeSpan left = profile.traceBackStartTime +
                          TimeSpan::fromDays(TheTables().GetSettingInt("TraceBackDurationDay")) -
                          ServerClock::ServerTime();
    m_CountDown->setText(EndsInText(std::max(left, TimeSpan())));
    if (left >= TimeSpan() || std::exchange(m_bShowEnd, true)) return;

    profile.traceBackOpen = false;
    if (const Ref<UILobby> lobby = UILobby::Instance()) lobby->RefreshLobbyButton();
    Tell(Translations::text("UI1025"), {this, &CUIWindow::OnClose});
}

void UITraceBack::SendReceiveReward() { TraceBackRecord::ReceiveGift(Action{this, &LiveWindow::Redraw}); }

void UITraceBack::SendBuyReward() {
    if (CUIManager::CheckPrice(CurrencyType::Gem, std::max(TraceBackRecord::PackRow().Get("Price", 0), 0)))
        TraceBackRecord::BuyPack(Action{this, &LiveWindow::Redraw});
}

#include "game/ui/screens/quests/activities/UIActivityQuest.h"

#include "engine/device/Device.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/Feedback.h"
#include "game/model/player/Player.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/store/Store.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/quests/PageButton.h"
#include "game/ui/screens/quests/activities/ActivityQuestSlot.h"
#include "game/ui/screens/quests/activities/UIActivityQuestFullGet.h"
#include "game/ui/screens/quests/gifts/UIFreeStamina.h"

DESCRIBE(UIActivityQuest, MainContent, Content1, Content2, BuyText, SubButtons, goTab, SubList, FullBtn, BuyBtn,
         Lb_RefundText, PhaseIcon, PhaseNotify, QuestList, Buy_UI, FreeStaminaPlace, QuestWrap, BuyTexture, panelSizeY,
         ("private"), m_main, m_sub, m_tab, nowSubID, nowTabID, FreeStamina)

namespace {

using BuiltInTarget = ActivityQuest::BuiltInTarget;

const ScreenPlug activityQuestPlug(ScreenLinks::ActivityQuests, [](SceneObject& window, int mainID, int subID) {
    window.get<UIActivityQuest>()->Init(ThePlayer().activityQuestRecord->ActivityQuestMap.at(mainID), subID);
});

BuiltInTarget TargetOfTab(const Ref<ActivityQuestTab>& tab) {
    return !tab || tab->activityQuestList.empty() ? BuiltInTarget::None
                                                  : tab->activityQuestList[0]->m_staticActivityTargetType;
}

bool IsFundOnOffer(const ActivityQuestTab& tab) {
    return tab.tabID < 0 && !tab.textureName.empty() && !ThePlayer().staticactivituquest->CheckGrowOpen(-tab.tabID);
}

/// The entry with that id, or else the first; none of an empty list.
template<class T> Ref<T> ChosenAmong(const List<Ref<T>>& entries, int T::* id, int wanted) {
    for (const Ref<T>& entry : entries)
        if (*entry.*id == wanted) return entry;
    return entries.valueOr(0);
}

} // namespace

void UIActivityQuest::Initialize() {
    Player& player = ThePlayer();
    player.staticactivituquest->RefreshUI = {this, &UIActivityQuest::refresh};
    onClose += [] { ThePlayer().staticactivituquest->RefreshUI = nullptr; };
    player.activityQuestRecord->onLoaded += {this, &LiveWindow::RedrawSoon};
    FullBtn->onClick += {this, &UIActivityQuest::OnFullBtn};
    BuyBtn->onClick +=
        {this, [this] { QuestRecord::gotoGuide(m_tab->guideType, m_tab->guideValue, {this, &CUIWindow::Hide}); }};
    Lb_RefundText->onClick += [] { Device::openUrl(TheTables().GetSetting("URLRefundText")); };
}

void UIActivityQuest::Init(const Ref<ActivityQuestMain>& main, int subID) {
    m_main = main;
    nowSubID = subID;
    MainContent->setText(replaceAll(main->title, "\\n", " "));
    FullBtn->object().setActive(!main->phaseList.empty());
    if (!main->phaseList.empty()) {
        SubList->setHeight(panelSizeY);
        if (const auto icon = Resources::find<SceneObject>("UILocal/Prefabs/ActivityQuest/" + main->phaseIconName))
            instantiate(icon, PhaseIcon);
    }
    RefreshUI();
}

void UIActivityQuest::RefreshUI() {
    const ActivityQuestRecord& record = *ThePlayer().activityQuestRecord;
    ThePlayer().QuestRefresh();
    // One that the server has withdrawn stays on show, as over.
    m_main = record.ActivityQuestMap.valueOr(m_main->mainID, m_main);

    const List<Ref<ActivityQuestSub>> subs = ShownSubs();
    List<Ref<ActivityQuestSub>> open = subs;
    open.removeIf([](const Ref<ActivityQuestSub>& sub) { return sub->activityQuestTabList.empty(); });
    m_sub = ChosenAmong(open, &ActivityQuestSub::subID, nowSubID);
    m_tab = m_sub ? ChosenAmong(m_sub->activityQuestTabList, &ActivityQuestTab::tabID, nowTabID) : nullptr;

    PhaseNotify->setActive(!record.PhasesOf(*m_main).reached.empty());
    makeSub(subs);
    InitTab();
    makeQuest();
    updateTime();
}

List<Ref<ActivityQuestSub>> UIActivityQuest::ShownSubs() const {
    List<Ref<ActivityQuestSub>> subs = m_main->activityQuestSubList;
    if (m_main->mainID == ActivityQuestRecord::builtInID)
        subs.removeIf([](const Ref<ActivityQuestSub>& sub) { return !sub->IsUnlocked() || sub->IsTimeOver(); });
    return subs;
}

void UIActivityQuest::makeSub(const List<Ref<ActivityQuestSub>>& subs) {
    SubButtons->Show<PageButton>(subs.size(), [&](PageButton& button, int i) {
        const Ref<ActivityQuestSub> sub = subs[i];
        button.Show({sub->title, sub == m_sub, sub->HasFullQuest(), {this, [this, sub] { OnSubClick(*sub); }}});
        if (sub->activityQuestTabList.empty()) button.m_btn->setNormalSprite("button_secondary_disabled");
    });
}

// A page with a single tab shows its description in the tabs' place.
void UIActivityQuest::InitTab() {
    const List<Ref<ActivityQuestTab>> tabs = m_sub ? m_sub->activityQuestTabList : List<Ref<ActivityQuestTab>>();
    Content2->setText(tabs.size() == 1 ? m_sub->content : "");
    goTab->Show<PageButton>(tabs.size() > 1 ? tabs.size() : 0, [&](PageButton& button, int i) {
        const auto choose = [this, id = tabs[i]->tabID] {
            nowTabID = id;
            RefreshUI();
        };
        button.Show({tabs[i]->title, tabs[i] == m_tab, tabs[i]->HasFullQuest(), {this, choose}});
    });
}

void UIActivityQuest::makeQuest() {
    const bool isOffer = m_tab && IsFundOnOffer(*m_tab), isStamina = TargetOfTab(m_tab) == BuiltInTarget::FreeStamina;
    Buy_UI->setActive(isOffer);
    FreeStaminaPlace->setActive(isStamina);
    QuestList->setActive(m_tab && !isOffer && !isStamina);
    if (isOffer) ShowFundOffer();
    if (isStamina) ShowFreeStamina();
    if (!QuestList->isSwitchedOn()) return;

    m_tab->sortQuest();
    const auto fill = [this, quests = m_tab->activityQuestList](SceneObject& row, int i) {
        row.get<ActivityQuestSlot>()->Init(*quests[i], {this, [this, quest = quests[i]] { OnQuestButton(quest); }});
    };
    QuestWrap->ShowEntries(m_tab->activityQuestList.size(), {this, fill});
}

void UIActivityQuest::ShowFundOffer() {
    const std::string language = Translations::language();
    BuyTexture->setTexture(
        Resources::load<Texture>(concat("UILocal/Texture/", m_tab->textureName, language == "zh-TW" ? "" : language)));
    BuyText->setText(trim(concat(m_tab->btnContent, "  ", Store(m_tab->guideValue).Price_Real)));
}

void UIActivityQuest::ShowFreeStamina() {
    if (!FreeStamina) FreeStamina = UIFreeStamina::Embed(FreeStaminaPlace);
}

void UIActivityQuest::updateTime() {
    if (!m_main) return;
    if (const std::optional<DateTime> end = EndTime()) {
        Content1->setText(TimeLeftText(*end - ServerClock::ServerTime()));
    } else if (TargetOfTab(m_tab) == BuiltInTarget::OnlineTime) {
        const double seconds = ThePlayer().staticactivituquest->GetProcessValue(BuiltInTarget::OnlineTime);
        Content1->setText(Translations::text("UI220018") + ClockText(truncateToInt(seconds)));
    } else if (m_tab && IsFundOnOffer(*m_tab)) {
        const Store fund(m_tab->guideValue);
        Content1->setText(FillText("GrowFundOffer", {{"%amount", fund.Amount}, {"%fund", fund.FundGems()}}));
    } else {
        Content1->setText(TargetOfTab(m_tab) == BuiltInTarget::Level ? m_sub->content : "");
    }
}

std::optional<DateTime> UIActivityQuest::EndTime() const {
    if (m_main->HasEndTime) return m_main->EndTime;
    return m_sub && m_sub->HasEndTime ? std::optional(m_sub->EndTime) : std::nullopt;
}

void UIActivityQuest::OnSubClick(const ActivityQuestSub& sub) {
    if (sub.activityQuestTabList.empty()) return Alert(FillText("UI220016", {{"%day", sub.order}}));
    nowSubID = sub.subID;
    nowTabID = 0;
    RefreshUI();
}

void UIActivityQuest::OnQuestButton(const Ref<ActivityQuest>& quest) {
    if (CheckTimeEnd()) return;
    const Action then{this, &UIActivityQuest::refresh};
    if (quest->isFullTarget() && quest->isGetOpen()) quest->finishActivityQuest(then);
    else QuestRecord::gotoGuide(quest->guideType, quest->guideValue, {this, &CUIWindow::Hide}, then);
}

void UIActivityQuest::OnFullBtn() {
    if (CheckTimeEnd()) return;
    if (const auto phases = TheWindows().ShowWindow<UIActivityQuestFullGet>(ShowWindowParam::eMask))
        phases->Init(m_main, EndTime());
}

bool UIActivityQuest::CheckTimeEnd() const {
    const std::optional<DateTime> end = EndTime();
    if (!end || *end > ServerClock::ServerTime()) return false;
    TheWindows().ShowAlertKey("UI220017");
    return true;
}

void UIActivityQuest::refresh() {
    RedrawSoon();
    Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
    Notify::MissionsChanged();
}

#include "game/lobby/screen/LobbyMissionGuide.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(LobbyMissionStrip, button, Text, Plate, Finished, ("private"), m_onTap)
DESCRIBE(LobbyMissionGuide, MissionNewGuide, MissionTargetDaily, MissionTargetNormal, MissionNewGuideTitle, Strips,
         ("private"), m_daily, m_normal)

namespace {

/// Players who began under the first chain go on with it; all others follow the second.
Ref<ActivityQuest> NewcomerQuest() {
    constexpr int firstChain = 900001, secondChain = 910001;
    ActivityQuestRecord& quests = *ThePlayer().activityQuestRecord;
    return quests.get7DayLastQuest(quests.record.contains("[900001, 900001, 900001, 900101]") ? firstChain
                                                                                              : secondChain);
}

bool CanGuideTo(const Quest& quest) {
    const QuestData& row = *quest.m_QuestData;
    return !quest.IsQuestClose() && row.m_sPriorityDaily > 0 && TheTables().IsVersionEnable(row.m_sVersion) &&
           (row.m_sMissionType != QuestData::normal || ThePlayer().IsLevelOpen(row.m_iGuideValue));
}

std::string ProgressOf(const Quest& quest) {
    if (quest.IsQuestFinish()) return Translations::text("UI20738");
    const List<QuestCondition>& targets = quest.m_QuestData->m_Target;
    return targets.empty() ? "" : concat(quest.m_Progress.front(), '/', targets.front().m_iValue);
}

std::optional<LobbyCharacterType> BuildingFor(QuestData::Guide guide) {
    using Guide = QuestData::Guide;
    using Building = LobbyCharacterType;
    switch (guide) {
    case Guide::Stage:
    case Guide::EliteStage: return Building::Battle;
    case Guide::Gacha: return Building::Summon;
    case Guide::Arena: return Building::PVP;
    case Guide::Enchance: return Building::BlackSmith;
    case Guide::Cave: return Building::Cave;
    case Guide::Expedition: return Building::Expedition;
    case Guide::Guild: return Building::Guild;
    case Guide::ARAMStory: return Building::ARAM;
    case Guide::Endless: return Building::InfiniteDungeon;
    case Guide::BlackShop: return Building::BlackMarket;
    default: return {};
    }
}

/// The hero walks to the feature's building first, unless a lesson is waiting for the window.
void GoWhereQuestLeads(QuestData::Guide guide, int value) {
    const Action open{nullptr, [guide, value] { QuestRecord::gotoGuide(guide, value); }};
    const std::optional<LobbyCharacterType> building = BuildingFor(guide);
    if (building && !NewGuide::Instance()->IsNewGuide()) UILobby::Instance()->PathFindMothod(open, *building);
    else open();
}

void FollowMission(const Quest& quest) {
    const QuestData& row = *quest.m_QuestData;
    if (!quest.IsQuestFinish()) return GoWhereQuestLeads(row.m_GuideType, row.m_iGuideValue);
    The<PlayerVisit>().m_iQuestResetType = row.m_sMissionType;
    LobbyFeatures::OnQuestBtn();
}

void FollowNewcomerQuest(const ActivityQuest& quest) {
    if (quest.isFullTarget()) CUIManager::showActivityQuestUI(quest.mainID, quest.subID);
    else GoWhereQuestLeads(quest.guideType, quest.guideValue);
}

} // namespace

void LobbyMissionStrip::whenCreated() {
    button->onClick += {this, [this] { Action(m_onTap).callIfSet(); }};
}

void LobbyMissionStrip::SetMissionTarget(const std::string& Name, const std::string& Progress, bool bFinish,
                                         const Action& onTap) {
    constexpr float margins = 64, leastWidth = 220;
    constexpr Color doneColor{0.6f, 1, 0.45f, 1};
    object().setActive(true);
    Text->setText(Progress.empty() ? Name : concat(Name, " (", Progress, ')'));
    Text->setColor(bFinish ? doneColor : Color::white);
    Finished->setActive(bFinish);
    Plate->setWidth(std::max(Text->width() + margins, leastWidth));
    m_onTap = onTap;
    object().get<NewGuideButton>()->EnableButton(TheTables().IsVersionEnable(VersionControl::Shop));
}

void LobbyMissionGuide::MissionDirect(bool ResetAll) {
    if (ResetAll) ChooseMissions();
    const Ref<ActivityQuest> newcomerQuest = NewcomerQuest();
    ShowNewcomerQuest(newcomerQuest);
    ShowMission(*MissionTargetDaily, newcomerQuest ? nullptr : m_daily);
    ShowMission(*MissionTargetNormal, newcomerQuest ? nullptr : m_normal);
    Strips->arrange();
}

void LobbyMissionGuide::ChooseMissions() {
    m_daily = m_normal = nullptr;
    for (const Ref<Quest>& quest : ThePlayer().questrecord->GetQuestLists()) {
        const QuestData& row = *quest->m_QuestData;
        if (row.m_sMissionType != QuestData::daily && row.m_sMissionType != QuestData::normal) continue;
        Ref<Quest>& chosen = row.m_sMissionType == QuestData::daily ? m_daily : m_normal;
        const bool isMoreUrgent = !chosen || row.m_sPriorityDaily < chosen->m_QuestData->m_sPriorityDaily;
        if (isMoreUrgent && CanGuideTo(*quest)) chosen = quest;
    }
}

void LobbyMissionGuide::ShowNewcomerQuest(const Ref<ActivityQuest>& quest) {
    if (!quest) return MissionNewGuide->object().setActive(false);
    ActivityQuestRecord& quests = *ThePlayer().activityQuestRecord;
    MissionNewGuideTitle->setText(concat(quests.ActivityQuestMap.at(quest->mainID)->title, " - ",
                                         quests.getSubTitle(quest->mainID, quest->subID)));
    const bool isDone = quest->isFullTarget();
    MissionNewGuide->SetMissionTarget(quest->content, isDone ? "" : concat(quest->m_value, '/', quest->targetValue),
                                      isDone, {quest, [quest] { FollowNewcomerQuest(*quest); }});
}

void LobbyMissionGuide::ShowMission(LobbyMissionStrip& strip, const Ref<Quest>& quest) {
    if (!quest) return strip.object().setActive(false);
    const QuestData& row = *quest->m_QuestData;
    strip.SetMissionTarget(Translations::text(row.m_sMissionType == QuestData::daily ? row.m_sNameID : row.m_sTipID),
                           ProgressOf(*quest), quest->IsQuestFinish(), {quest, [quest] { FollowMission(*quest); }});
}

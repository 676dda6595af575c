#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/team/TeamWidgets.h"
#include "game/ui/screens/team/UITeam.h"
#include "game/ui/screens/team/UITeamMercenary.h"

namespace {

ExpeditionMercenary& ExpeditionCompanion() { return *ThePlayer().expeditionManager->exmercenary; }

bool IsAboveThePlayer(const GuildMercenary& candidate) { return candidate.m_Level > ThePlayer().Level(); }

List<Ref<Hero>> AsHiredList(const GuildMercenary& hired) {
    return hired.m_Hero ? List{hired.m_Hero} : List<Ref<Hero>>();
}

} // namespace

bool UITeam::TakesMercenary() const {
    return ThePlayer().NowGuildID() != 0 &&
           (TeamRules::IsExpedition(m_Type) ||
            List{UIType::EnterFight, UIType::ARAMEnterFight, UIType::ARAMGuild}.contains(m_Type));
}

// Who has set out with an expedition stays for all of it. One who was only chosen may not be there any more.
bool UITeam::OffersMercenaries() const {
    const ExpeditionMercenary& companion = ExpeditionCompanion();
    const bool hasSetOut = companion.Account != 0 && companion.feeDue == 0;
    return TakesMercenary() && !(TeamRules::IsExpedition(m_Type) && hasSetOut);
}

void UITeam::SetUpMercenaries() {
    if (IsARAM()) m_mercenarySlots = {m_ARAMSlots[1]};
    else if (IsNewARAM()) m_mercenarySlots = {m_NewARAMSlots[1], m_NewARAMSlots[2]};
    else m_mercenarySlots = {m_MercenarySlot};

    if (const ExpeditionMercenary& companion = ExpeditionCompanion();
        TeamRules::IsExpedition(m_Type) && companion.hero && companion.feeDue == 0)
        m_hired[0] = {companion.Account, companion.Name, companion.hero, GuildMercenary::free, 0};
    m_Classification.back()->object().setActive(OffersMercenaries());
    if (OffersMercenaries()) SetGuildMercenary();
    if (IsNewARAM()) RecallLastMercenaries();
    if (IsARAM()) return;

    for (int i = 0; i < m_mercenarySlots.size(); ++i) {
        const auto onTap = [this, i] { m_hired[i].m_Hero ? CancelMercenary(i) : ShowMercenaryList(); };
        if (OffersMercenaries()) m_mercenarySlots[i]->button->onClick += {this, onTap};
        else if (!m_hired[i].m_Hero) m_mercenarySlots[i]->Block();
    }
}

void UITeam::SetGuildMercenary() {
    m_candidates = ThePlayer().Mercenarys->GetBattleMercenary(BattleInfo::getLevelBattleType(levelID));
    sortStably(m_candidates, [](const GuildMercenary& a, const GuildMercenary& b) {
        return std::pair(IsAboveThePlayer(a), -a.m_Level) < std::pair(IsAboveThePlayer(b), -b.m_Level);
    });
}

void UITeam::RecallLastMercenaries() {
    const BattleInfo& session = *BattleInfo::Instance();
    for (const GuildMercenary& candidate : m_candidates) {
        if (candidate.Is(session.MercenaryAccountID, session.MercenaryHeroID)) m_hired[0] = candidate;
        else if (candidate.Is(session.MercenaryAccountID2, session.MercenaryHeroID2)) m_hired[1] = candidate;
    }
    for (const GuildMercenary& hired : m_hired)
        if (hired.m_Hero) hired.m_Hero->RefreshPower();
}

void UITeam::ShowMercenaryList() {
    MercenaryManager& mercenaries = *ThePlayer().Mercenarys;
    if (!mercenaries.checkReloadTime() || mercenaryHero()) {
        if (m_SelectClassification != HeroType::eMer) CreateMercenaryList();
        return;
    }
    const auto showFresh = [this] {
        SetGuildMercenary();
        CreateMercenaryList();
    };
    mercenaries.type = MercenaryManager::checksOwners;
    mercenaries.LoadMercenary("", WhileConnecting({this, showFresh}));
}

// A new day makes those free again who were hired yesterday.
void UITeam::RefreshMercenaryList() {
    const int listed = m_candidates.size();
    SetGuildMercenary();
    if (m_candidates.size() == listed) m_MercenaryWrap->ResetAll();
    else CreateMercenaryList();
}

void UITeam::CreateMercenaryList() {
    const auto fill = [this](SceneObject& cell, int entry) {
        InitMercenaryIcon(*cell.get<UITeamMercenary>(), m_candidates[entry]);
    };
    MarkTab(HeroType::eMer);
    NoMercenaries->setActive(m_candidates.empty());
    ShowGrid(*m_MercenaryWrap, m_candidates.size(), {this, fill});
}

void UITeam::InitMercenaryIcon(UITeamMercenary& cell, const GuildMercenary& candidate) {
    candidate.m_Hero->RefreshPower();
    cell.Setting(candidate, IsAboveThePlayer(candidate), m_Type,
                 {&cell, [this, &cell, candidate] { ChooseMercenary(cell, candidate); }});
    cell.SetSelectText(SelectText(1));
    if (HiredIndex(candidate) >= 0) cell.Select();
}

int UITeam::HiredIndex(const GuildMercenary& candidate) const {
    for (int i = 0; i < m_mercenarySlots.size(); ++i)
        if (m_hired[i].Is(candidate.m_iAccountID, candidate.HeroID())) return i;
    return -1;
}

void UITeam::ChooseMercenary(const UITeamMercenary& cell, const GuildMercenary& candidate) {
    if (const int index = HiredIndex(candidate); index >= 0) return CancelMercenary(index);
    // The guild's lanes hire for nothing, and fill their two slots; elsewhere a new one takes the place of the old.
    const int index = IsNewARAM() && m_hired[0].m_Hero ? 1 : 0;
    if (IsNewARAM() && m_hired[index].m_Hero) return;
    if (!IsNewARAM() && !CanPayCoins(*this, candidate.Fee())) return;
    if (IsARAM()) SetTeamMemberID(1, 0);
    m_hired[index] = candidate;
    RefreshUI();
    const Ref<UITeamSlot> slot = m_mercenarySlots[index];
    slot->PlayAddIcon(cell._icon->object(), {slot, &UITeamSlot::PlayEffect});
}

void UITeam::CancelMercenary(int mercenaryNum) {
    const GuildMercenary released = std::exchange(m_hired[mercenaryNum], {});
    Ref<SceneObject> home;
    for (const Ref<UITeamMercenary>& cell : m_MercenaryWrap->object().allBelow<UITeamMercenary>())
        if (m_mercenaryUI->isActive() && released.Is(cell->_thisaccount, cell->_thishero))
            home = &cell->_icon->object();
    m_mercenarySlots[mercenaryNum]->PlayRemoveIcon(released.m_Hero, home);
    RefreshUI();
}

void UITeam::HandOverMercenaries() {
    const auto& [first, second] = m_hired;
    const int fee = OffersMercenaries() && !IsNewARAM() ? first.Fee() : 0;
    ThePlayer().Mercenarys->feeDue = fee;
    if (OffersMercenaries() && TeamRules::IsExpedition(m_Type)) {
        ThePlayer().expeditionManager->exmercenary =
            make<ExpeditionMercenary>(first.m_Hero, first.m_iAccountID, first.m_Name, 0);
        ExpeditionCompanion().feeDue = fee;
    }

    BattleInfo& session = *BattleInfo::Instance();
    session.MercenaryAccountID = first.m_iAccountID;
    session.MercenaryHeroID = first.HeroID();
    session.Mercenary = AsHiredList(first);
    session._mercenaryAccountName = first.m_Name;
    session.MercenaryAccountID2 = second.m_iAccountID;
    session.MercenaryHeroID2 = second.HeroID();
    session.Mercenary2 = AsHiredList(second);
    session._mercenaryAccountName2 = second.m_Name;
}

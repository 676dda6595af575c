#include "game/ui/screens/menu/news/UIMarquee.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/player/PlayerProfile.h"
#include "game/session/Main.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(UIMarquee, m_Background, m_Text, m_fSpeed, ("private"), m_Panel, m_SystemList, m_PlayerList, m_BeforeList,
         m_iPlayerIndex, m_bServerFinished, m_qText)

const ScreenPlug marqueePlug(ScreenLinks::Marquee, [](SceneObject& line) { line.get<UIMarquee>()->Init(); });

void UIMarquee::whenCreated() { m_Panel = object().get<Panel>(); }

void UIMarquee::Init() {
    GetMarquee_();
    NextText();
}

void UIMarquee::GetMarquee_() {
    const auto read = [self = Ref(this)](const CJsonValue& reply) {
        if (!self || !reply.ContainsAll({"marqueeIndex", "system", "player"})) return;
        const int firstNewIndex = The<PlayerProfile>().marqueeIndex = reply.Get<int>("marqueeIndex");
        self->SetSystemMarquee_(reply.Entries("system"));
        self->SetPlayerMarquee_(reply.Entries("player"), firstNewIndex);
        self->m_bServerFinished = true;
    };
    ModelRequest("bulletin/allmarquee",
                 ValueMap{{"language", Translations::language()}, {"platform", Main::Platform()}})
        .InBackground()
        .Quietly()
        .Send(read, {});
}

void UIMarquee::SetSystemMarquee_(const List<CJsonValue>& entries) {
    m_SystemList.clear();
    for (const CJsonValue& entry : entries)
        if (entry.ContainsAll({"Priority", "Content"}))
            m_SystemList.add({entry.Get<int>("Priority"), entry.Get("Content", "")});
    sortStably(m_SystemList, [](const auto& a, const auto& b) { return a.m_iPriority > b.m_iPriority; });
}

void UIMarquee::SetPlayerMarquee_(const List<CJsonValue>& entries, int firstNewIndex) {
    m_iPlayerIndex = 0;
    m_BeforeList.clear();
    m_PlayerList.clear();
    for (const CJsonValue& entry : entries)
        if (const std::optional<PlayerMarquee> notice = PlayerMarquee::Read(entry))
            (notice->m_iIndex < firstNewIndex ? m_BeforeList : m_PlayerList).add(*notice);
    std::ranges::sort(m_PlayerList, {}, &PlayerMarquee::m_iIndex);
}

PlayerMarquee UIMarquee::GetRandomPlayerMarquee_(int index) {
    CommonData& data = TheTables();
    if (data.EquipIDList.empty()) return {};
    List<int> ranks = data.GetSettingList("FakeMarqueeItemRank");
    if (ranks.size() < 2) ranks = {0, 0};
    const int tableID = Random::shared().pick(data.EquipIDList);
    return {.m_iIndex = index,
            .m_sName = data.GetSystemName(),
            .m_sItemID = formatText("{0}{1:D2}", tableID, Random::shared().range(ranks[0], ranks[1] + 1)),
            .m_iSystemID = PlayerMarquee::Kind::MadeUp};
}

std::string UIMarquee::findindex(int index) {
    if (!m_bServerFinished) return "";
    int highest = 0;
    for (const List<PlayerMarquee>* notices : {&m_PlayerList, &m_BeforeList})
        for (const PlayerMarquee& notice : *notices) {
            if (notice.m_iIndex == index) return notice.Content();
            highest = std::max(highest, notice.m_iIndex);
        }
    if (index > highest) GetMarquee_();
    return "";
}

void UIMarquee::lateUpdate() {
    SceneObject& line = m_Text->object();
    line.setLocalPosition(line.localPosition() - Vec3::right * (m_fSpeed * Clocks::scaled.delta()));
    if (IsEnd()) NextText();
}

bool UIMarquee::IsEnd() const {
    return m_Text->text().empty() || m_Text->object().localPosition().x < -m_Panel->width() / 2 - m_Text->width();
}

void UIMarquee::NextText() {
    if (m_qText.empty()) QueueRound();
    m_Background->setActive(!m_qText.empty());
    if (!m_qText.empty()) ShowMarquee_(m_qText.removeAt(0));
}

void UIMarquee::QueueRound() {
    for (const SystemMarquee& announcement : m_SystemList) AddText(announcement.m_sContent);
    if (m_iPlayerIndex < m_PlayerList.size()) AddText(m_PlayerList[m_iPlayerIndex++].Content());
    else if (TheTables().IsVersionEnable(VersionControl::ClientMarquee)) AddText(GetRandomPlayerMarquee_(0).Content());
}

void UIMarquee::ShowMarquee_(std::string_view text) {
    if (!IsEnd()) return;
    m_Text->setText(text);
    m_Text->object().setLocalPosition({m_Panel->width() / 2, 0, 0});
}

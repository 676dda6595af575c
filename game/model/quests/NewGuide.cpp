#include "game/model/quests/NewGuide.h"

#include "engine/assets/Preferences.h"
#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/session/Main.h"

DESCRIBE(NewGuide, ("private"), m_listType, FinishedList, m_sCurStep)

void NewGuide::Initialize() {
    auto& lessons = TheTables().mNewGuideTypeTable;
    for (const int id : lessons.GetIDList())
        for (const int condition : lessons.GetID2List(id))
            m_listType.add({id, condition, lessons.GetValue(id, condition, "Priority", 0)});
    std::ranges::sort(m_listType, {}, [](const NewGuideType& type) { return std::pair(type.m_iPriority, type.m_iID); });
}

void NewGuide::LoadRecord() {
    FinishedList =
        CJsonValue::Integers(CJsonValue(Preferences::text("NewGuideType" + Main::PlayerUniqueLabel())).Root());
}

void NewGuide::LoadCheckPoint(const Completion& onFinished) {
    LoadRecord();
    ModelRequest::Loader("player/newguidecheckpoint").Send(this, &NewGuide::ReadCheckPoint, onFinished);
}

bool NewGuide::IsCurTargetType(std::string_view type) const {
    return IsNewGuide() && TheTables().mNewGuideStepTable.GetValue(m_sCurStep, "Type", "") == type;
}

List<std::string> NewGuide::GetTypeTargetValue(std::string_view type, std::string_view param) const {
    List<std::string> values, passed;
    for (std::string id = m_sCurStep; !id.empty() && !passed.contains(id);) {
        const TableRow step = TheTables().mNewGuideStepTable.Row(passed.add(id));
        if (step.Get("Type", "") == type && step.Get("Param", "") == param) values.add(step.Get("Value", ""));
        id = step.Get("NextStep", "");
    }
    return values;
}

void NewGuide::ReadCheckPoint(const CJsonValue& reply) {
    for (const int lesson : CJsonValue::Integers(reply["CheckPoint"]))
        if (!FinishedList.contains(lesson)) FinishedList.add(lesson);
}

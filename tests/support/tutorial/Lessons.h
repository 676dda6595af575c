#pragma once
#include "game/data/table/TableRow.h"
#include "game/model/quests/NewGuide.h"

/// Starts a lesson, for once and without conditions, at that row of "NewGuideStep".
inline void startLessonAt(std::string step, int lessonID = 1) {
    NewGuide& guide = *NewGuide::Instance();
    NewGuide::NewGuideType lesson(lessonID, 0, TableRow());
    lesson.m_Step = std::move(step);
    guide.FinishedList.remove(lessonID);
    guide.m_listType = {lesson};
    guide.CheckType();
    guide.m_listType.clear();
}

#pragma once
#include "game/data/table/TableRow.h"
#include "game/model/quests/NewGuide.h"

/// Makes a lesson due, without conditions, that begins at that row of "NewGuideStep".
inline void makeLessonDueAt(std::string step, int lessonID = 1) {
    NewGuide& guide = *NewGuide::Instance();
    NewGuide::NewGuideType lesson(lessonID, 0, TableRow());
    lesson.m_Step = std::move(step);
    guide.FinishedList.remove(lessonID);
    guide.m_listType = {lesson};
}

/// Starts such a lesson, for once.
inline void startLessonAt(std::string step, int lessonID = 1) {
    NewGuide& guide = *NewGuide::Instance();
    makeLessonDueAt(std::move(step), lessonID);
    guide.CheckType();
    guide.m_listType.clear();
}

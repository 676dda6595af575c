#include "game/model/quests/NewGuide.h"

#include "game/model/player/ModelRequest.h"

DESCRIBE(NewGuide, ("private"), FinishedList)

void NewGuide::LoadCheckPoint(const Completion& onFinished) {
    FinishedList.clear();
    ModelRequest::Loader("player/newguidecheckpoint").Send(this, &NewGuide::ReadCheckPoint, onFinished);
}

void NewGuide::ReadCheckPoint(const CJsonValue& reply) {
    for (const int lesson : CJsonValue::Integers(reply["CheckPoint"]))
        if (!FinishedList.contains(lesson)) FinishedList.add(lesson);
}

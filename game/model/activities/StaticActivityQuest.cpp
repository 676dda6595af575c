#include "game/model/activities/StaticActivityQuest.h"

#include "engine/assets/Preferences.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/session/Main.h"

namespace {

constexpr int onlineGiftRow = 1;
constexpr double longestOnlineSeconds = 86400;

std::string OnlineTimeKey() { return "IDOnlineTime" + Main::PlayerUniqueLabel(); }

} // namespace

void StaticActivityQuest::LoadStaticActivityQuest(const Completion& done) {
    ModelRequest::Loader("activity/getstaticactivity").Send(this, &StaticActivityQuest::Read, done);
}

double StaticActivityQuest::CountOnlineTime() {
    if (!loadend) return 0;
    if (onlinetime <= longestOnlineSeconds)
        difftime = std::max(0.0, (Main::ServerUtcTime() - comparetime).totalSeconds());
    if (nextprocess != 0 && onlinetime + difftime > nextprocess && !std::exchange(canupdate, true)) {
        Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
        std::exchange(RefreshUI, nullptr).callIfSet();
    }
    return onlinetime + difftime;
}

void StaticActivityQuest::SaveOnlineTime() {
    Preferences::setText(OnlineTimeKey(), concat(roundHalfToEven(onlinetime + difftime)));
}

void StaticActivityQuest::GetOnlineTime() {
    const double saved = parseNumber(Preferences::text(OnlineTimeKey())).value_or(onlinetime);
    CountFrom(std::max<double>(saved, ClaimedOnlineSeconds()));
}

void StaticActivityQuest::Reset() {
    if (!loadend) return;
    staticactivitylist[StaticActivitySubType::OnlineGift].clear();
    canupdate = false;
    CountFrom(0);
    SaveOnlineTime();
    GetNextProcess();
    RefreshUI.callIfSet();
}

void StaticActivityQuest::Read(const CJsonValue& reply) {
    staticactivitylist = {{StaticActivitySubType::OnlineGift, reply.Get<ValueList>(0)},
                          {StaticActivitySubType::GrowGift, reply.Get<ValueList>(1)}};
    GetNextProcess();
    GetOnlineTime();
    loadend = true;
}

int StaticActivityQuest::ClaimedOnlineSeconds() const {
    const CJsonValue claims =
        CJsonValue::CreateFromObject(staticactivitylist.valueOr(StaticActivitySubType::OnlineGift));
    const CJsonValue claim = claims.Child(0);
    return claim.Get<int>("Parma") == 1 ? claim.Get<int>("Value") : 0;
}

void StaticActivityQuest::GetNextProcess() {
    CommonData& data = TheTables();
    if (data.mStaticAcivitySubTable.GetValue(onlineGiftRow, "Active", 0) == 0) return;
    const CJsonValue steps(replaceAll(data.mStaticAcivityTabTable.GetValue(onlineGiftRow, "QuestList", ""), ":", ","));
    for (const int step : CJsonValue::Integers(steps.Root())) {
        const int seconds = data.mStaticActivityQuestTable.GetValue(step, "TargetValue", 0);
        if (seconds <= ClaimedOnlineSeconds()) continue;
        nextprocess = seconds;
        return;
    }
}

void StaticActivityQuest::CountFrom(double seconds) {
    onlinetime = seconds;
    difftime = 0;
    comparetime = Main::ServerUtcTime();
}

#include "game/model/activities/RuvoCardLog.h"

#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

void RuvoCardLog::GetPlayerRuvoCard(const Completion& done) {
    ModelRequest("player/getPlayerRuvoCard").Send(this, &RuvoCardLog::Read, done);
}

void RuvoCardLog::AddCardCode(const std::string& code, const std::string& password, int money, DateTime time) {
    Insert(RuvoCardCodeList.size(), code, password, money, time);
}

void RuvoCardLog::AddCardCodeToFirst(const std::string& code, const std::string& password, int money, DateTime time) {
    Insert(0, code, password, money, time);
}

void RuvoCardLog::Read(const CJsonValue& reply) {
    RuvoCardCodeList.clear();
    RuvoCardPassword.clear();
    RuvoCardMoney.clear();
    RuvoGetTime.clear();
    for (const CJsonValue& card : reply.Entries("RuvoCard"))
        if (card.ContainsAll({"CardCode", "CardPassword", "GetTime"}))
            AddCardCode(card.Get("CardCode", ""), card.Get("CardPassword", ""), card.Get<int>("CardMoney"),
                        ServerClock::ToUtcTime(card.Get<double>("GetTime")).toLocal());
}

void RuvoCardLog::Insert(int place, const std::string& code, const std::string& password, int money, DateTime time) {
    RuvoCardCodeList.insert(place, code);
    RuvoCardPassword.insert(place, password);
    RuvoCardMoney.insert(place, money);
    RuvoGetTime.insert(place, time);
}

#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// The prepaid cards that the player has won, the newest first. Entry i of each list is the same card.
class RuvoCardLog : public Record {
public:
    void GetPlayerRuvoCard(const Completion& done);

    void AddCardCode(const std::string& code, const std::string& password, int money, DateTime time);
    void AddCardCodeToFirst(const std::string& code, const std::string& password, int money, DateTime time);

    List<std::string> RuvoCardCodeList;
    List<std::string> RuvoCardPassword;
    List<int> RuvoCardMoney;
    List<DateTime> RuvoGetTime;

private:
    void Read(const CJsonValue& reply);
    void Insert(int place, const std::string& code, const std::string& password, int money, DateTime time);
};

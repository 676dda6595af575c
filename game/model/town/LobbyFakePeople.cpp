#include "game/model/town/LobbyFakePeople.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/net/CJsonValue.h"

namespace {

int PeopleAskedFor() {
    return TheTables().GetSettingInt("LobbyRankCount") + TheTables().GetSettingInt("LobbyRandomCount");
}

} // namespace

void LobbyFakePeople::LoadData(const Completion& callback) {
    ModelRequest("player/findfakepeople").InBackground().Send(this, &LobbyFakePeople::Read, callback);
}

void LobbyFakePeople::Read(const CJsonValue& reply) {
    for (const auto& [key, member] : reply.GetMap()) {
        const std::optional<std::int64_t> accountID = parseInteger(key);
        const CJsonValue person = CJsonValue::CreateFromObject(member);
        if (!accountID || !member.isMap()) continue;
        AddList({.AccountID = *accountID,
                 .Level = person.Get("Level", 0),
                 .Vip = person.Get("VIP", 0),
                 .HeroID = person.Get("HeroID", 0),
                 .WingID = person.Get("WingID", 0),
                 .Name = person.Get("Name", "")});
    }
    MakePeopleUp();
    Randomlist();
}

void LobbyFakePeople::AddList(const LobbyFakePeopleData& person) {
    if (std::ranges::count(fakepeoplelist, person.AccountID, &LobbyFakePeopleData::AccountID) == 0)
        fakepeoplelist.add(person);
}

void LobbyFakePeople::MakePeopleUp() {
    constexpr int reserveFactor = 5, firstHero = 10101;
    const int wanted = PeopleAskedFor() * reserveFactor;
    if (fakepeoplelist.size() < wanted) logInfo("Not Enough");
    for (int accountID = 1; fakepeoplelist.size() < wanted; ++accountID)
        AddList({.AccountID = accountID, .Level = 1, .HeroID = firstHero, .Name = TheTables().GetSystemName()});
}

void LobbyFakePeople::Randomlist() {
    if (fakepeoplelist.size() < TheTables().GetSettingInt("LobbyTableCount") + PeopleAskedFor()) return;
    for (int last = fakepeoplelist.size() - 1; last > 0; --last)
        std::swap(fakepeoplelist[last], fakepeoplelist[Random::shared().range(0, last + 1)]);
}

#include "game/lobby/overlay/LobbyCrowd.h"

#include "game/data/CommonData.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/town/LobbyFakePeople.h"
#include "game/platform/Option.h"

DESCRIBE(LobbyCrowd, ("private"), CurrentFakePeopleMaxCount, fakePeoplelist, fakePeopleAllCount, fakePeopleListCount,
         m_batchSize, m_nextRequestTime)

void LobbyCrowd::Start() {
    fakePeoplelist.add(ThePlayer().AccountID());
    m_nextRequestTime = 0;
}

void LobbyCrowd::update() {
    if (!m_nextRequestTime || fakePeopleAllCount >= CurrentFakePeopleMaxCount) return;
    const List<LobbyFakePeopleData>& people = ThePlayer().lobbyFakePeople->fakepeoplelist;
    if (m_batchSize == 0 || fakePeopleListCount >= people.size()) return AskForPeople();
    // A battle of two devices clears the town a while before its scene loads.
    const LobbyMain& town = *LobbyMain::Instance();
    if (!town.Initialized() || town.MotionCharacters.empty()) return;

    const int batch = std::min({std::exchange(m_batchSize, 1), CurrentFakePeopleMaxCount - fakePeopleAllCount,
                                people.size() - fakePeopleListCount});
    for (int i = 0; i < batch; ++i) Place(people[fakePeopleListCount++]);
}

// The pause also covers a request that is lost, which calls nobody back.
void LobbyCrowd::AskForPeople() {
    constexpr double pauseSeconds = 30;
    if (!Clocks::scaled.hasReached(*m_nextRequestTime)) return;
    m_nextRequestTime = Clocks::scaled.now() + pauseSeconds;
    ThePlayer().lobbyFakePeople->LoadData({this, &LobbyCrowd::SetFakePeople});
}

void LobbyCrowd::SetFakePeople() {
    fakePeopleListCount = 0;
    if (m_batchSize == 0) m_batchSize = std::max(1, TheTables().GetSettingInt("LobbyInitCount"));
}

void LobbyCrowd::Place(const LobbyFakePeopleData& person) {
    if (fakePeoplelist.contains(person.AccountID)) return;
    if (!TheTables().mHeroTable.Row(person.HeroID))
        return logInfo("HeroID == ", person.HeroID, " AccountID:", person.AccountID);
    const Ref<Hero> hero = make<Hero>(person.HeroID, 1, 1, 1);
    hero->m_iNowWing = person.WingID;
    LobbyMain::Instance()->CreateRemotePlayer(hero, RandomPlayerLocation(), person.Name, person.Vip, person.AccountID);
    fakePeoplelist.add(person.AccountID);
    ++fakePeopleAllCount;
}

void LobbyCrowd::PeopleDestory(std::int64_t accountID) {
    fakePeoplelist.remove(accountID);
    PeopleHide();
}

void LobbyCrowd::PeopleHide() {
    if (--fakePeopleAllCount == 0) fakePeopleListCount = 0;
}

int LobbyCrowd::CalculateFakePeopleMaxCount() {
    constexpr int MAX_LOBBY_PLAYER_COUNT = 15;
    const Option::Model model = Option::Instance()->currentModel();
    const float share = model == Option::Model::Balance ? 0.6f : model == Option::Model::Performance ? 0.3f : 1;
    return truncateToInt(share * std::min(MAX_LOBBY_PLAYER_COUNT, TheTables().GetSettingInt("LobbyLimitMin")));
}

LobbyCharacterType LobbyCrowd::RandomPlayerLocation() {
    using enum LobbyCharacterType;
    constexpr std::array starts{InfiniteDungeon, Battle,      Cave,        BlackSmith, PVP, ARAM,
                                Guild,           TradingPort, BlackMarket, Expedition};
    return Random::shared().pick(starts);
}

/*
 * Reports a finished battle to the server and turns the answer into winnings and the figures the
 * result window shows. SendReport chooses the request by m_Type and gives it a handler that reads
 * the answer; ReadClear handles the fullest one, crediting drops, coins, experience, stamina and
 * guild progress. The stages learn the outcome through two flags: m_bServerReturn says that
 * waiting is over, m_bRefused that nothing was won. Battle data is shared through BattleInfo,
 * whose returnData must be empty before a request starts.
 */
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/special/MineManager.h"
#include "game/model/special/WorldBossManager.h"
#include "game/net/CJsonValue.h"
#include "game/ui/screens/stages/result/UIBattleReward.h"
#include "game/ui/screens/stages/result/WonItemList.h"

void UIBattleReward::SendReport() {
    // A refusal has been shown to the player. The stages then run with nothing won, so that the window can be left.
    const auto answered = [this](Action read) {
        return Completion({this,
                           [this, read] {
                               // The answer is read before SkipWaitOfRun, because skipping leads
                               // on to the stages that show what was read.
                               m_bServerReturn = true;
                               read.callIfSet();
                               SkipWaitOfRun();
                           }},
                          {this, [this](const std::string&) { m_bServerReturn = m_bRefused = true; }});
    };
    // The arena keeps its ranks as text in the session; one that doesn't parse counts as 0. They
    // are read when the answer comes, not when the request is sent.
    const auto readArena = [this] {
        const BattleInfo& session = *BattleInfo::Instance();
        SetRanks(parseInt(session.OldPVPrank).value_or(0), parseInt(session.PVPrank).value_or(0));
    };
    const auto readFormation = [this] {
        SetRanks(BattleInfo::Instance()->OldFormationPVPScore, ThePlayer().FormationPVPInfor->Score);
    };

    using enum UIType;
    BattleInfo& session = *BattleInfo::Instance();
    Player& player = ThePlayer();
    // ReadClear and CollectFirstReward both read returnData later. Some requests may not fill it,
    // so an earlier battle's answer must not be left there.
    session.returnData.clear();
    switch (m_Type) {
    case eReward:
    case eGuildInst:
    case eExpedition: return session.returnDataToServer(answered({this, &UIBattleReward::ReadClear}));
    case eEndless: return session.returnDataToServer(answered({}));
    case eArena:
    case eLose: return session.ClearPVP(session.pvptype, answered({this, readArena}));
    case eMineWin:
    case eMineLose: return player.mineManager->ChallengeMineResult(m_Type == eMineWin, answered({}));
    case eWorldBoss:
        return player.worldBossManager->ClearWorldBoss(player.worldBossManager->PlayerDamage, true, answered({}));
    case eFormationPVP:
        if (session.BattleType != Game::BattleType::PVP3) break;
        return session.ClearFormationPVP(session.pvptype, answered({this, readFormation}));
    default: break;
    }
    // Types without a request here, such as the national wars, and formation battles other than
    // PVP3 have no answer to wait for, so the loop stage may show its prompt at once.
    m_bServerReturn = true;
}

// The label starts at the old rank; the new one is only stored here.
void UIBattleReward::SetRanks(int before, int after) {
    m_iOldRank = before;
    m_iRank = after;
    m_Rank->setText(concat(before));
}

void UIBattleReward::ReadClear() {
    const CJsonValue reply = CJsonValue::CreateFromObject(BattleInfo::Instance()->returnData);
    if (reply.GetMap().empty()) return;
    Player& player = ThePlayer();
    PlayerVisit& visit = The<PlayerVisit>();
    const List<Ref<Item>> items = CreditDrops(reply);
    // Set after CreditDrops, so the total in the reply stands, whatever AddItem did with the coin
    // entry.
    if (reply.Contains("coin")) player.SetCoin(reply.Get<unsigned>("coin"));
    // Negative experience becomes 0: SetReturnData casts it to unsigned, where -1 would turn into
    // a huge gain.
    SetReturnData(std::max(reply.Get<int>("exp"), 0), std::max(reply.Get<int>("heroexp"), 0), items);
    // The experience first: a new level would restart the time to the next point.
    if (reply.Contains("stamina")) player.SetStamina(reply.Get<unsigned>("stamina"), reply.Get<int>("staminatimer"));
    if (m_Type == UIType::eGuildInst) ReadGuildProgress();

    visit.m_newGotItemList.clear();
    for (const Ref<Item>& item : items) visit.m_newGotItemList[item->ID] = item;
    Badges::Refresh(HintType::eHero);
}

// The currencies have counters of their own, and are left out of the answer.
List<Ref<Item>> UIBattleReward::CreditDrops(const CJsonValue& reply) {
    // Every entry goes through AddItem, currencies included; the ids only decide what is
    // displayed. A reward of "1": 500 and "20": 2 sets m_iGetCoin to 500 and returns a single
    // item.
    constexpr std::string_view coin = "1", expeditionMoney = "5", guildMoney = "6";
    List<Ref<Item>> items;
    for (const auto& [id, amount] : CJsonValue::NamedIntegers(reply["reward"])) {
        ThePlayer().AddItem(id, amount, true);
        if (id == coin) m_iGetCoin = amount;
        else if (id == expeditionMoney) m_iExpeditionMoney = amount;
        else if (id == guildMoney) m_iGuildMoney = amount;
        else items.add(make<Item>(id, amount));
    }
    return items;
}

// The heroes learn under the cap of the level that the player had in the battle.
void UIBattleReward::SetReturnData(int exp, int heroExp, const List<Ref<Item>>& items) {
    Player& player = ThePlayer();
    PlayerLevel& progress = The<PlayerLevel>();
    m_IconList->SetItems(items);
    // Read before progress.AddExp below, which may raise the player's level and with it the cap.
    const int levelCap = progress.HeroMaxLevel();
    for (int i = 0; i < m_Team.size(); ++i) {
        AddEXPBar(FirstCardInUse() + i, *m_Team[i], levelCap, heroExp);
        // A team member that the player doesn't own gets a bar but learns nothing.
        if (const Ref<Hero> own = player.Heros->GetHero(m_Team[i]->m_iHeroID)) own->AddExp(heroExp, levelCap);
    }
    m_iGetEXP = exp;
    progress.AddExp(static_cast<unsigned>(exp));
    player.questrecord->Refresh(); // the next battle counts for the quests that a new level opens
}

void UIBattleReward::ReadGuildProgress() {
    // A level missing from the table gives 0, and percentOf then answers 0 instead of dividing by
    // it. With 400 needed, 100 points before and 50 won, the progress goes from 25 to 37, as 37.5
    // is cut; anything past 400 stays at 100.
    const float needed = TheTables().mGuildLevelTable.GetValue(BattleInfo::Instance()->levelID, "BrokenNeedGrade", 0.f);
    const auto percentOf = [needed](float points) {
        return needed > 0 ? truncateToInt(std::clamp(points / needed * 100, 0.f, 100.f)) : 0;
    };
    const float before = static_cast<float>(ThePlayer().GuildInformation->OldGuildPoint);
    m_iOldProgress = percentOf(before);
    m_iProgress = percentOf(before + static_cast<float>(m_iGuildValue));
    m_Progress->setText(concat(m_iOldProgress, "%"));
    m_ProgressBar->setFill(static_cast<float>(m_iOldProgress) / 100);
}

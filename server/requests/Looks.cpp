#include "game/rules/QuestRules.h"
#include "game/rules/WingOwner.h"
#include "server/Ledger.h"
#include "server/Notices.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/requests/quests/Quests.h"

// A hero's skins and wings.
namespace server::looks {

namespace {

/// What a quest asks the player to hand in, but for gems.
void takeTargets(Call& call, const TableRow& quest) {
    for (const QuestCondition& target : QuestRules::ConditionsOf(quest, "Target"))
        if (QuestRules::IsOfKind(target, QuestType::UseItem) && target.m_iParam != ItemIds::gem)
            take(call, target.m_iParam, target.m_iValue);
}

Value buySkin(Call& call) {
    const int questId = call.integer("QuestID");
    const TableRow quest = tables().mQuestTable.Row(questId);
    const int skinId = quest.Get("RewardID", 0);
    const TableRow skin = tables().mHeroTable.Row(skinId);
    if (quest.Get("ResetType", 0) != QuestRules::skin || !ownsHero(call, skin.Get("HeroDataMainID", 0)))
        refuse(notAllowed);

    const bool isFree = call.text("State") == "Free";
    if (isFree && skin.Get("SkinCost", 0) > 0) {
        quests::closeQuest(call, questId);
    } else {
        if (vipLevel(call) < skin.Get("VipSkinLimit", 0)) refuse(notAllowed);
        take(call, ItemIds::gem, skin.Get("SkinCost", 0));
        quests::waiveQuest(call, questId);
    }
    if (isFree) takeTargets(call, quest);
    if (!addHero(call, skinId)) refuse(notAllowed);
    return ok(withGems(call));
}

Value buyWings(Call& call) {
    const int wingId = call.integer("type"), heroId = call.integer("HeroID");
    const Sheet hero = heroOf(call, heroId);
    const TableRow wing = tables().mHeroWingAttribute.Row(wingId);
    const int price = wing.Get("Cost", -1);
    if (price < 0 || HeroOfWing(tables(), wingId) != heroId || vipLevel(call) < wing.Get("WingVIPLimit", 0))
        refuse(notAllowed);

    // The wing's card sends no time. It reads no "State", and puts the wing on at once.
    const bool isFromCard = !call.has("time");
    const auto decline = [isFromCard](ErrorId error, const char* state) {
        if (isFromCard) refuse(error);
        refuseAs(state);
    };
    if (hero.list("hadwings").contains(Value(wingId))) decline(notAllowed, "Already");
    if (amountOf(call, ItemIds::gem) < price) decline(tooFewGems, "No Gem");

    take(call, ItemIds::gem, price);
    hero.list("hadwings").add(wingId);
    if (isFromCard) hero["nowwing"] = wingId;
    announce(call, {.kind = NoticeKind::Wing, .number = wingId});
    return withGems(call, ok({{"error_id", 0}}));
}

void putOnWing(const Sheet& hero, int wingId) {
    if (wingId != 0 && !hero.list("hadwings").contains(Value(wingId))) refuseAs("Error");
    hero["nowwing"] = wingId;
}

Value wearSkin(Call& call) {
    const int heroId = call.integer("HeroID"), skinId = call.integer("SkinID");
    const Sheet hero = heroOf(call, heroId);
    if (!ownsHero(call, skinId) || mainHeroOf(skinId) != heroId) refuseAs("Error");
    hero["nowskin"] = skinId;
    putOnWing(hero, call.integer("WingID"));
    if (call.integer("ChangeIcon") == 1) profileOf(call)["IconHero"] = concat(skinId);
    return ok();
}

Value wearWing(Call& call) {
    putOnWing(heroOf(call, call.integer("HeroID")), call.integer("type"));
    return ok();
}

const Routes routes{
    {"hero/buyheroskin", buySkin},
    {"hero/buyherowings", buyWings},
    {"hero/setheroskin", wearSkin},
    {"hero/setherowings", wearWing},
};

} // namespace

} // namespace server::looks

#include "game/ui/screens/guild/instances/UIGuildInstanceRank.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/Player.h"
#include "game/net/CJsonValue.h"
#include "game/rules/GuildRules.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/rankings/PlaceBadge.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIGuildRankSlot, Place, Plate, _point, _bar, _my_UI)
DESCRIBE(UIGuildInstanceRank, _wrapcontent)

void UIGuildRankSlot::SettingUI(std::int64_t accountID, int score, int rank) {
    Place->Show(rank);
    Plate->ShowMember(accountID);
    _my_UI->setActive(accountID == ThePlayer().AccountID());
    _point->setText(concat(score, '/', GuildRules::fullScore));
    _bar->setFill(static_cast<float>(score) / GuildRules::fullScore);
}

void UIGuildInstanceRank::SettingUI(const ValueList& entries) {
    struct Score {
        std::int64_t account;
        int points, time;
    };
    List<Score> scores;
    for (const CJsonValue& entry : CJsonValue::CreateFromObject(entries).Entries())
        if (const auto account = entry.Get<std::int64_t>("AccountID"); TheGuild().FindMember(account))
            scores.add({account, entry.Get<int>("Maxpoint"), entry.Get<int>("FinishTime")});
    sortStably(scores, [](Score a, Score b) { return a.points != b.points ? a.points > b.points : a.time < b.time; });
    const auto fill = [scores](SceneObject& row, int i) {
        row.get<UIGuildRankSlot>()->SettingUI(scores[i].account, scores[i].points, i + 1);
    };
    _wrapcontent->ShowEntries(scores.size(), {this, fill});
}

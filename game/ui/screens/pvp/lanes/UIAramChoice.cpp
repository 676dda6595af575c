#include "game/ui/screens/pvp/lanes/UIAramChoice.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/data/TeamTypes.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/HeroGroup.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/AramManger.h"
#include "game/net/CJsonValue.h"
#include "game/rules/LaneLadder.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/pvp/lanes/UIAramRule.h"

DESCRIBE(UIAramChoice, _stroy_Game_Btn, _rank_Game_Btn, _guild_Game_Btn, _rank_Lock, _guild_Lock, _rank_Rank_Text,
         _guild_Rank_Text)

namespace {

const ScreenPlug laneChoicePlug(ScreenLinks::AramChoice, [](SceneObject& window, const Value& status) {
    window.get<UIAramChoice>()->SettingUI(status);
});

/// Answers whether it is locked.
bool CoverUnless(bool isAvailable, Button& cover, std::string_view feature, std::string_view reasonKey) {
    const bool isLocked = !isAvailable || !ThePlayer().HasUnlocked(feature);
    const std::string reason = FillText(reasonKey, {{"%level", TheTables().SystemOpenLevel(feature)}});
    cover.object().setActive(isLocked);
    cover.onClick.set({nullptr, [reason] { Alert(reason); }});
    return isLocked;
}

/// The reply tells its times in seconds from its arrival, and the player may enter a lobby much later, or again.
Value AsOfNow(const Value& status, DateTime arrival) {
    const std::int64_t elapsed = (ServerClock::ServerUtcTime() - arrival).wholeSeconds();
    const Value now = status.deepCopy();
    for (const char* mode : {"Aram", "Guild"})
        for (const char* time : {"Time", "CheerTime"})
            if (!now[mode][time].isNone()) now[mode].map()[time] = CJsonValue::Cast<int>(now[mode][time]) - elapsed;
    return now;
}

} // namespace

void UIAramChoice::SettingUI(const Value& status) {
    using enum ShowWindowParam;
    constexpr int notInGuild = 1;
    const CJsonValue modes = CJsonValue::CreateFromObject(status.isMap() ? status : ValueMap());
    const CJsonValue ranked = modes.Child("Aram"), guild = modes.Child("Guild");
    AramManger::CountLeague(ranked);
    clearTeam();

    const bool hasLeftGuild = guild.Get<int>("State") == notInGuild;
    if (hasLeftGuild && TheGuild().GuildInfor->guildid != 0) TheGuild().NotInGuildNoCloseUI();
    const bool hasGuild = TheGuild().GuildInfor->guildid != 0 && !guild.GetMap().empty();
    if (!CoverUnless(!ranked.GetMap().empty(), *_rank_Lock, "AramRank", "UI20273"))
        _rank_Rank_Text->setText(LaneStandingText(ranked.Get<int>("Group"), ranked.Get<int>("Rank")));
    if (!CoverUnless(hasGuild, *_guild_Lock, "AramGuild", "UI20274"))
        _guild_Rank_Text->setText(LaneStandingText(LaneLadder::guilds, guild.Get<int>("Rank")));

    _stroy_Game_Btn->onClick.set([] { ScreenLinks::AramStory.OpenOnce(eFullPage); });
    const auto enterLobby = [status, arrival = ServerClock::ServerUtcTime()](bool ofGuild) {
        CUIManager::OnAramBack(AsOfNow(status, arrival), ofGuild, {});
    };
    _rank_Game_Btn->onClick.set({this, [enterLobby] { enterLobby(false); }});
    _guild_Game_Btn->onClick.set({this, [enterLobby] { enterLobby(true); }});
}

// Heroes rest after a battle, so each visit begins with empty teams.
void UIAramChoice::clearTeam() {
    for (const int index : {Game::UseTeamIndex::RankARAM, Game::UseTeamIndex::GuildARAM})
        if (const Ref<HeroGroup> team = ThePlayer().HeroTeam->m_GroupList.valueOr(index))
            for (auto& [slot, member] : team->m_Group) member.m_iID = 0;
}

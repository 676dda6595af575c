#include "game/model/player/PlayerCounters.h"

#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"

void PlayerCounters::LoadCounters(const Completion& done) {
    ModelRequest::Loader("player/getplayer").Send(this, &PlayerCounters::ReadCounters, done);
}

Result<> PlayerCounters::ReadCounters(const CJsonValue& profile) {
    // Every other member has a default, so without this any object would pass for a new player's profile.
    if (profile.Get<std::int64_t>("accountID") == 0) return ModelRequest::Lacks("a profile");
    static constexpr std::pair<const char*, int PlayerCounters::*> counters[] = {
        {"recoveryStaminaCount", &PlayerCounters::stamina_recovery_count},
        {"recoveryBossStaminaCount", &PlayerCounters::boss_stamina_recovery_count},
        {"recoveryNationalWarsStaminaCount", &PlayerCounters::nationalWars_stamina_recovery_count},
        {"recoverySkillPointCount", &PlayerCounters::skill_point_count},
        {"goldHandCount", &PlayerCounters::goldHands},
        {"gachaFree", &PlayerCounters::gachafree},
        {"blackshipFree", &PlayerCounters::blackshipfree},
        {"reviveCount", &PlayerCounters::ReviveCount},
        {"pvpCount", &PlayerCounters::PVPCount},
        {"pvpResetCount", &PlayerCounters::pvpResetCount},
        {"pvpResetCDCount", &PlayerCounters::pvpResetCDCount},
        {"resetExpeditionCount", &PlayerCounters::ResetExpeditionCount},
        {"EndlessCount", &PlayerCounters::endlesscount},
        {"EndlessBuyCount", &PlayerCounters::endlessbuycount},
        {"respect", &PlayerCounters::respect},
        {"active", &PlayerCounters::todayguildactive},
        {"GuildChipGiveCount", &PlayerCounters::guildChipGiveCount},
        {"guildGiftCount", &PlayerCounters::guildgiftcount},
        {"guildGiftAssign", &PlayerCounters::guildgiftassgin},
        {"usedFreeTalk", &PlayerCounters::usedFreeTalk},
        {"Gachaone", &PlayerCounters::gachaone},
        {"expeditionRecord", &PlayerCounters::ExpeditionRecord},
        {"EndlessLevel", &PlayerCounters::endlessLevel},
        {"BestEndlessLevel", &PlayerCounters::bestendlesslevel},
    };
    for (const auto& [member, field] : counters) this->*field = profile.Get<int>(member);
    activiteValue = profile.Get<unsigned>("activiteValue");
    PVPValue = profile.Get<unsigned>("PVPValue");
    guildgiftitem = profile.Get("guildGift", "0");
    return {};
}

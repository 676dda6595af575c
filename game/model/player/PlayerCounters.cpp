#include "game/model/player/PlayerCounters.h"

#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"

void PlayerCounters::LoadCounters(const Completion& done) {
    ModelRequest::Loader("player/getplayer").Send(this, &PlayerCounters::ReadCounters, done);
}

Result<> PlayerCounters::ReadCounters(const CJsonValue& profile) {
    // Every other member has a default, so without this any object would pass for a new player's profile.
    if (profile.Get<std::int64_t>("accountID") == 0) return ModelRequest::Lacks("a profile");
    static constexpr std::pair<const char*, int MainPlayer::*> counters[] = {
        {"recoveryStaminaCount", &MainPlayer::stamina_recovery_count},
        {"recoveryBossStaminaCount", &MainPlayer::boss_stamina_recovery_count},
        {"recoveryNationalWarsStaminaCount", &MainPlayer::nationalWars_stamina_recovery_count},
        {"recoverySkillPointCount", &MainPlayer::skill_point_count},
        {"goldHandCount", &MainPlayer::goldHands},
        {"gachaFree", &MainPlayer::gachafree},
        {"blackshipFree", &MainPlayer::blackshipfree},
        {"reviveCount", &MainPlayer::ReviveCount},
        {"pvpCount", &MainPlayer::PVPCount},
        {"pvpResetCount", &MainPlayer::pvpResetCount},
        {"pvpResetCDCount", &MainPlayer::pvpResetCDCount},
        {"resetExpeditionCount", &MainPlayer::ResetExpeditionCount},
        {"EndlessCount", &MainPlayer::endlesscount},
        {"EndlessBuyCount", &MainPlayer::endlessbuycount},
        {"respect", &MainPlayer::respect},
        {"active", &MainPlayer::todayguildactive},
        {"GuildChipGiveCount", &MainPlayer::guildChipGiveCount},
        {"guildGiftCount", &MainPlayer::guildgiftcount},
        {"guildGiftAssign", &MainPlayer::guildgiftassgin},
        {"usedFreeTalk", &MainPlayer::usedFreeTalk},
        {"Gachaone", &MainPlayer::gachaone},
        {"expeditionRecord", &MainPlayer::ExpeditionRecord},
        {"EndlessLevel", &MainPlayer::endlessLevel},
        {"BestEndlessLevel", &MainPlayer::bestendlesslevel},
    };
    for (const auto& [member, field] : counters) Owner().*field = profile.Get<int>(member);
    activiteValue = profile.Get<unsigned>("activiteValue");
    PVPValue = profile.Get<unsigned>("PVPValue");
    Owner().guildgiftitem = profile.Get("guildGift", "0");
    return {};
}

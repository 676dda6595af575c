#include "game/model/special/WorldBossManager.h"

#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"

void WorldBossManager::GetWorldBoss(const Completion& done) {
    constexpr int live = 0;
    const auto read = [this](const CJsonValue& reply) {
        m_isBossLive = reply.Child("boss_data").Get("BossState", -1) == live;
    };
    ModelRequest("fighting/getWorldBoss").Send(read, done);
}

void WorldBossManager::ClearWorldBoss(std::int64_t damage, bool finished, const Completion& done) {
    const auto read = [](const CJsonValue& reply) {
        ThePlayer().SetBossStamina(reply.Get<unsigned>("boss_stamina"), reply.Get<int>("boss_stamina_time"));
    };
    ModelRequest("fighting/clearWorldBoss", ValueMap{{"dmg", damage}, {"finished", finished}}).Send(read, done);
}

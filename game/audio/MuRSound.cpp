#include "game/audio/MuRSound.h"

#include "game/audio/GameSoundManager.h"

DESCRIBE(MuRSound, ("private"), m_slots, m_speaking)

namespace {

/// By slot, from its value 1 on.
const List<List<std::string_view>> announcerVoices{
    {"ARAM_DoubleKill", "ARAM_TripleKill"},
    {"ARAM_ACE"},
    {"ARAM_Godlike", "ARAM_Dominating", "ARAM_Legendary"},
    {"ARAM_AnAllySlain", "ARAM_EnemyHasSlain", "ARAM_YourHeroSlain", "ARAM_YouSlainEnemy"},
};

} // namespace

void MuRSound::Raise(int slot, int value) {
    m_slots[slot] = std::max(m_slots[slot], value);
    setEnabled(true);
}

void MuRSound::update() {
    if (m_speaking && m_speaking->isPlaying()) return;
    const auto pending = std::ranges::find_if(m_slots, [](int value) { return value > 0; });
    if (pending == m_slots.end()) return setEnabled(false);
    const int value = std::exchange(*pending, 0);
    m_speaking =
        GameSoundManager::Instance()->PlaySoundSystemVoice(announcerVoices[pending - m_slots.begin()][value - 1]);
}

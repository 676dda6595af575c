#pragma once
#include "game/audio/AudioObject.h"

/// Speaks the kill announcements of the lane battles and the rune mine, one after another. Each of its four kinds has
/// one place in the queue, which the highest value takes. It sleeps while it has nothing to say.
class MuRSound : public Component {
public:
    enum class MultiKill { None, DoubleKill, TripleKill };
    enum class AceKill { None, Ace };
    enum class Streak { None, Godlike, Dominating, Legendary };
    enum class Slain { None, AnAllySlain, EnemyHasSlain, YourHeroSlain, YouSlainEnemy };

    void SetSound1(MultiKill value) { Raise(0, static_cast<int>(value)); }
    void SetSound2(AceKill value) { Raise(1, static_cast<int>(value)); }
    void SetSound3(Streak value) { Raise(2, static_cast<int>(value)); }
    void SetSound4(Slain value) { Raise(3, static_cast<int>(value)); }

private:
    static const Type description;

    void update() override;
    void Raise(int slot, int value);

    std::array<int, 4> m_slots{};
    Ref<AudioObject> m_speaking;
};

#pragma once
#include "game/foundation/Engine.h"

class Board;
enum class EDamageType;

/// Shows the numbers that pop up over actors.
///
/// Each is a pooled `Board`. The battle fills the two pools before the fight, and a number for which no board is idle
/// is dropped. Boards wait in line and one is let go in each frame; healing waits until no damage does.
class HUDDamage : public Component {
public:
    enum class Type { DAMAGE, CRITICAL, HEALHP, HEALMP, HEALUC, SCORE, DEBUFF, ARMORRESIST, MAGICRESIST, COUNT };

    /// The name of the boards in both pools.
    static constexpr std::string_view BoardName = "DamageText";

    /// `pc` says that the victim is on the player's side, `MainPC` that the player steers it. A negative amount shows
    /// no digits.
    void AddDamageBar(bool bDamageResist, int iDamage, const Ref<SceneObject>& pOwnerTrans, bool pc,
                      EDamageType eDamageType, bool bCritical, bool MainPC);
    void AddHealBar(int heal, const Ref<SceneObject>& pOwnerTrans, Type inType);
    void AddScore(int score, const Ref<SceneObject>& pOwnerTrans);
    /// Forgets all boards, without handing them back.
    void ClearQueue();
    /// Nothing when none is idle.
    static Ref<Board> GetEmptyBoard(Type type);

    /// Where the score's boards lie. It mustn't lie below this object, which is emptied with its pool.
    Ref<SceneObject> ScoreFolder;

private:
    static const engine::Type description;

    void whenCreated() override;
    void lateUpdate() override;
    void Release(List<Ref<Board>>& queue);

    List<Ref<Board>> boardQueue, healBoardQueue, boards;
    double healBoardDelayTimer = 0;
};

/// A mark for templates; it does nothing.
class HUDNumber : public Component {
    static const Type description;
};

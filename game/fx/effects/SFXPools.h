#pragma once
#include "game/foundation/Engine.h"

class GameSFX;

/// Where every visual effect of a scene comes from. An effect is any template with particle emitters or clips; it is
/// known by its file name, which its copies keep.
///
///     if (const Ref<GameSFX> spark = SFXPools::Instance()->GetPoolSFX("hit_slash", true, SFXPools::CharacterFolder))
///         spark->object().setPosition(point);
///
/// The copy that is handed out is already playing, and the caller only places it. It times itself (`GameSFX`), and when
/// it is over it switches itself off and waits here for the next request. One that should go along with a character is
/// asked for through `AnimationHandler::CreateCharacterPoolSFX`, which also ends it when the character does.
///
/// Beside the pool lie `FakeParentManager` (following without being a child), `XMotionTrail` (the ribbon behind a
/// blade), `ParticleOptionControl` (fewer particles at low quality), `interface/` (effects among widgets) and
/// `scripts/` (small movers for templates).
class SFXPools : public Component {
public:
    /// Blows, skills, buffs and projectiles; and everything else.
    static constexpr std::string_view CharacterFolder = "SFX/BSC/", GeneralFolder = "SFX/";

    /// Each scene gets its own at the first call.
    static Ref<SFXPools> Instance();

    /// A playing copy, at the speed of the battle. Nothing when there is no such template, or when `bAmountControll`
    /// is set and `PoolObjectLimit` copies are busy.
    Ref<GameSFX> GetPoolSFX(std::string_view fileName, bool bAmountControll, std::string_view folder);
    /// Makes room for one more copy among `count` that show, by stopping those with the most time left.
    void StopOldForNew(std::string_view fileName, int count);
    /// Makes that many copies ahead of their use.
    void AllocatePoolSFX(std::string_view fileName, int count, std::string_view folder);
    /// Destroys all copies but those that play on the player's heroes; for leaving a room.
    void Clear();
    void ChangeSFXSpeed(float speed);
    /// Moves a copy to where idle ones wait. Its local position and scale stay the same numbers.
    static void ParentToFolder(GameSFX& effect);

    /// The copies of a name are destroyed once its last registered user has been removed.
    void AddReferences(std::string_view fileName, const Ref<SceneObject>& user);
    void RemoveReferences(const Ref<SceneObject>& user);

    /// How many copies of a name are kept for later; further ones are destroyed when they end.
    int PoolSFXLimit() const { return m_iMaxSFX; }
    int PoolObjectLimit() const { return m_iObjectLimit; }
    /// Keeps as many as may play at once, for a scene in which a crowd would have them made over and over.
    void KeepCopiesOfCrowds() { m_iMaxSFX = m_iObjectLimit; }

    /// How many sparks of one name may show at once; hits pass it to `StopOldForNew`.
    int MaxShowSFX = 8;

private:
    using Copies = List<Ref<GameSFX>>;

    static const Type description;

    void whenDestroyed() override;

    static Ref<GameSFX> IdleAmong(Copies& copies);
    static Ref<GameSFX> CreateGameSFX_(std::string_view fileName, std::string_view folder);

    static inline Ref<SFXPools> _pInstance;

    Dictionary<std::string, Copies> m_SFXPool; ///< busy and idle, in the order of making
    Dictionary<std::string, List<Ref<SceneObject>>> references;
    int m_iMaxSFX = 15, m_iObjectLimit = 50;
    Copies tSortSFX; ///< only keeps its room between calls
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/world/HUDDamage.h"
#include "game/foundation/pools/NewObjectPool.h"
#include "game/foundation/text/MString.h"

namespace engine {
class ClipPlayer;
}

/// One floating number. It is unseen until its clip plays, and goes back to its pool when that has ended.
class Board : public PoolUnit {
public:
    /// Empties it for a number of that kind.
    void Reset(HUDDamage::Type newType);
    /// These build the text, and `Enter` puts it on the label.
    void Append(int number) { numString.Append_Int(number); }
    void Append(std::string_view text) { numString.Append(text); }
    void Enter();
    /// Kinds that aren't given a colour get theirs from their clip.
    void SetTextColor(Color color, Color outline);
    /// Places it over the owner, whom it follows unless it is detached.
    void InitPosUI(const Ref<SceneObject>& owner, bool detach);
    void AddRandomPos();
    void PlayAnimation();

    void OnPool() override;
    virtual void mUpdate();
    bool IsExpired() const;

    HUDDamage::Type type = HUDDamage::Type::DAMAGE;

protected:
    void whenCreated() override;

private:
    static const Type description;

    Ref<SceneObject> m_OwnerTrans;
    Ref<Label> numLabel;
    /// The mark of a blow that was resisted.
    Ref<Sprite> risist;
    Ref<ClipPlayer> _animation;
    MExtensions::MString numString{0, 32};
    bool m_Detach = true;
};

/// A number of damage or healing.
class DamageBoard : public Board {
public:
    void mUpdate() override;

private:
    static const Type description;
};

/// Points that a hero has scored in the lane mode.
class ScoreBoard : public Board {
public:
    void mUpdate() override;

private:
    static const Type description;
};

/// The two pools lie on the object of `HUDDamage`, which adds them. Neither makes boards by itself.
class DamageBoardPool : public NewObjectPool<DamageBoard> {
public:
    /// The one that draws its boards.
    static Ref<Panel> panel();

private:
    static const Type description;

    void whenCreated() override;
};

/// See `DamageBoardPool`.
class ScoreBoardPool : public NewObjectPool<ScoreBoard> {
public:
    static Ref<Panel> panel();

private:
    static const Type description;

    void whenCreated() override;
};

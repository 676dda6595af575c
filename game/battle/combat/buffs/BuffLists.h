#pragma once
#include "game/battle/combat/buffs/Buff.h"

/// The lists in which a character keeps its buffs, in the order in which they are updated and searched.
enum class BuffKind {
    Attr,
    KillHeal,
    Resist,
    AddiDamage,
    Guts,
    Revival,
    DefUp,
    DeBuff,
    AtkSpeedUp,
    HOT,
    Change,
    Special,
    Shield,
    BoneActive,
    DamageReduce,
    Exchange ///< stands apart: whatever speaks of all buffs leaves these out
};

using BuffList = List<Ref<Game::Buff>>;

/// The buffs that lie on one character. A list holds buffs of one class only.
///
/// A buff can kill its owner in its update, and death can empty every list. So whoever calls a buff while walking a
/// list holds that buff, goes by index, and checks the size each time.
class BuffLists : public Object {
public:
    /// Those before `Exchange`.
    static constexpr int OrdinaryKinds = static_cast<int>(BuffKind::Exchange);

    BuffList& operator[](BuffKind kind) { return lists[static_cast<int>(kind)]; }
    const BuffList& operator[](BuffKind kind) const { return lists[static_cast<int>(kind)]; }
    /// Calls `visit(T&)` for the buffs of a list, in order.
    template<class T, class F> void ForEach(BuffKind kind, F visit) const {
        const BuffList& list = (*this)[kind];
        for (int i = 0; i < list.size(); ++i) visit(static_cast<T&>(*Ref<Game::Buff>(list[i])));
    }

    /// Makes the buff that the effect stands for, or stacks or refreshes the one that it made before. Nothing for an
    /// effect that is no buff, is resisted, or fails its chance.
    Ref<Game::Buff> Add(const Ref<FightEffect>& effect, const Ref<CharController>& owner);
    /// One stack goes, and with the last one the buff. Until then its force stays as it was.
    void Remove(int effectID);
    Ref<Game::Buff> Find(int effectID, int leastStacks = INT32_MIN) const;
    bool BuffActived(BuffKind kind) const;
    bool BuffActived(BuffKind kind, Game::BuffFlag flag) const;
    /// Active or not.
    bool BuffHave(BuffKind kind, Game::BuffFlag flag) const;

    void Update(float seconds);
    /// True when one has ended; they end only when they may.
    bool UpdateExchanges(float seconds, bool mayEnd);
    void UnDoAll();
    /// True when there was one.
    bool UnDoExchanges();
    /// Hands over all but the passive and the special ones. A revival that is used up is so for the other as well.
    void TransferTo(BuffLists& other, const Ref<CharController>& newOwner);
    void PauseLoopSEs();
    void PlayLoopSEs();

private:
    std::span<BuffList> Ordinary() { return {lists.data(), OrdinaryKinds}; }

    std::array<BuffList, OrdinaryKinds + 1> lists;
};

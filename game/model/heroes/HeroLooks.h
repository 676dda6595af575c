#pragma once
#include "game/foundation/Completion.h"

class Hero;
class Quest;

/// A hero's skins and wings. Every one that is owned strengthens the hero, worn or not.
///
/// A skin is a row of the hero table, and so is the hero's own look. Each has a quest: the skin is free once that is
/// finished, and costs gems before.
class HeroLooks {
public:
    /// Stands among a hero's wings for wearing none.
    static constexpr int noWing = -1;
    /// Points by the text key of their attribute, in the order in which they are listed.
    using Bonus = Dictionary<std::string, int>;

    /// With the hero's own look.
    static List<int> SkinsOf(int heroID);
    /// Those for sale and those that it has, then `noWing`.
    static List<int> WingsOf(const Hero& hero);
    static bool HasSkin(int skinID);
    static bool HasWing(const Hero& hero, int wingID);
    static Bonus BonusOfSkin(int skinID);
    static Bonus BonusOfWing(int wingID);

    /// None when no quest rewards it.
    static Ref<Quest> QuestOf(int skinID);
    /// The player lacks it, and has finished its quest.
    static bool CanClaim(int skinID);

    /// Claims the skin when it can, and else pays for it.
    static void BuySkin(int skinID, const Completion& done);
    /// Fails when the server says that the hero has it already, and then it has. With `wears` the hero puts it on.
    static void BuyWing(int heroID, int wingID, bool wears, const Completion& done);
    /// The wing 0 is none. When the hero is the player's avatar, that follows.
    static void Wear(int heroID, int skinID, int wingID, const Completion& done);
    static void WearWing(int heroID, int wingID, const Completion& done);
};

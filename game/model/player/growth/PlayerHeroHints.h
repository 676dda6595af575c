#pragma once
#include "game/model/player/FrameMemo.h"
#include "game/model/player/PlayerTopic.h"

/// The conditions of the red dots that say a hero could be improved.
class PlayerHeroHints : public PlayerTopic<PlayerHeroHints> {
public:
    /// For any hero. Computed once a frame: a later change reaches the badges in the next.
    bool IsHeroHint();
    /// The hero can be summoned, or improved in some way.
    bool IsHeroHint(int heroID);
    /// The heroes with a hint, and one more for `IsTeamPowerHint`.
    int getHerokey();
    /// The next team power level can be claimed. Computed once a frame, too.
    bool IsTeamPowerHint();

    /// The EXP items in the bag are enough for a level.
    bool IsHeroEXPHint(int heroID) const;
    /// The same for `itemExp`, for the level that `addedExp` brings the hero to; 0 stands for all EXP items in the bag.
    bool IsHeroEXPHint(const Hero& hero, int itemExp, int addedExp) const;
    bool IsHeroSkinHint(int heroID) const;
    bool IsTalentHint(const Hero& hero) const;
    bool IsFetterHint(const Hero& hero);

    /// The slot's piece can be enhanced, or the bag has one for the empty slot.
    bool IsHeroEquipHint(int heroID, int slot) const;
    bool IsHeroEquipHint(int heroID) const;
    bool IsHeroEnhanceHint(int heroID, int slot) const;
    /// A piece that suits the hero's level better can be obtained.
    bool IsHeroEquipRecommandHint(int heroID, int slot) const;

    /// The daily reminder to enhance a piece of low level.
    bool IsEnchanceHint(const Ref<Hero>& hero, int slot);
    bool IsEnchanceHint(int heroID);
    bool IsEnchanceHint();
    /// Quiets it until tomorrow, also after a restart; the enhance screen calls it for the slot that it shows.
    void DismissEnchanceHint(int heroID, int slot);
    void ClearDailyEnchanceHint();

    bool HeroHint = false; ///< the last result of `IsHeroHint()`

protected:
    void AnnounceHeroHints();

private:
    /// What the checks of all heroes need to know of the bag and the player, found once.
    struct Means;

    Means FindMeans();
    bool CheckAllHeroes();
    bool CheckTeamPower() const;
    bool IsHeroHint(int heroID, const Means& means);
    bool CanImprove(const Hero& hero, const Means& means);
    Dictionary<int, List<int>>& DismissedSlots();

    FrameMemo<bool> m_heroCheck;
    FrameMemo<bool> m_teamPowerCheck;
    std::optional<Dictionary<int, List<int>>> m_dismissedSlots; ///< by hero; read on first use
};

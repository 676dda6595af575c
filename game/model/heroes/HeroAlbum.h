#pragma once
#include "game/foundation/Completion.h"
#include "game/model/heroes/Hero.h"

class CJsonValue;

/// The player's heroes, in the order in which they came. Each owned skin is an entry of its own, under the skin's id.
///
/// A hero whom the player doesn't own isn't here: screens that show one build a `Hero` from the tables or from another
/// player's record. A load replaces every entry, so a window that stays open keeps the id, and asks for the hero when
/// it draws.
class HeroAlbum : public Record {
public:
    /// These three count skins in.
    int GetHeroAmount() const { return m_Album.size(); }
    List<int> GetHeroIDLists() const { return m_Album.keys(); }
    List<Ref<Hero>> GetHeroLists() const { return m_Album.values(); }
    /// Without the skins.
    List<Ref<Hero>> GetActiveHeroLists() const;
    /// None when the player doesn't own it.
    Ref<Hero> GetHero(int id) const { return m_Album.valueOr(id); }

    /// A hero learns of its skins in the album, and a skin's hero of the skin. False, and no change, when the id is
    /// there already.
    bool AddHero(const Ref<Hero>& hero);
    void RefreshHeroPower();

    /// Replaces every entry. The new heroes wait for `RefreshHeroPower`.
    void LoadHeroAlbum(const Completion& onLoaded = {});
    /// Once the server agrees, takes the cost and raises the rank; the caller refreshes the hero's power.
    void HeroRankUp(int heroID, int rank, const Completion& onFinished = {});
    /// Only tells the server: the caller takes the gems and hands out the wing, in `onFinished`.
    void BuyHeroWings(int heroID, int wingID, const Completion& onFinished = {});

    Dictionary<int, Ref<Hero>> m_Album;

private:
    static const Type description;

    Result<> ReadStorage(const CJsonValue& reply);
    void ListSkins(Hero& hero) const;
};

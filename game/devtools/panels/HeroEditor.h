#pragma once
#include "game/foundation/Engine.h"

class EdHeroData;
class Hero;

enum class EQuality { White, Green, Blue, Purple, Gold };

/// A piece that a test hero has for one slot.
class EdItemData : public Object {
public:
    EQuality eQuality() const { return _eQuality; }
    /// Another quality has other titles, so the title is cleared.
    void SetQuality(EQuality quality);
    /// The id as the bag and the server write it.
    std::string CreateSID() const;

    /// 0 for none.
    int id = 0;
    /// It is worn.
    bool equipment = false;
    int title = 0, equipType = 0, intensify = 0;

private:
    static const Type description;

    EQuality _eQuality = EQuality::White;
};

/// A hand-made test hero. Setting its hero, rank or level picks the pieces that fit from the tables.
class EdHeroData : public Object {
public:
    EdHeroData();

    int HeroNumber() const { return _HeroNumber; }
    void SetHeroNumber(int heroID);
    int Rank() const { return _Rank; }
    void SetRank(int rank);
    int Level() const { return _Level; }
    void SetLevel(int level);
    /// Gives a part slot another kind of piece.
    void SetEquipType(int slot, int equipType);

    Ref<Hero> CreateHero() const;

    int star = 1;
    List<int> m_iSkillLevel{1, 1, 1, 1};
    /// For each part slot, the equip types that the hero may wear there.
    List<List<int>> partsIndexs;
    List<Ref<EdItemData>> partItems, equipItems;

private:
    static const Type description;

    void ReFreshHeroPartsIndexs();
    void ReFreshParts();
    void ReFreshEquip();

    int _HeroNumber = 0, _Rank = 1, _Level = 1;
};

/// Holds a team of test heroes, to be shaped from the console: "call HeroEditor.playerData[0].Level 20".
class HeroEditor : public Component {
public:
    /// The items of an equip type, in the table's order; none for type 0.
    static List<int> GetPartItems(int equipType);
    /// The last of them before the first that needs a higher level; 0 when that is the very first.
    static int GetCorrectPartItem(const List<int>& partItems, int level);

    List<Ref<Hero>> CreateHeros() const;

    List<Ref<EdHeroData>> playerData;

private:
    static const Type description;

    void whenCreated() override;
};

#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"
#include "game/model/heroes/GrowthTypes.h"

class Item;

/// One bond, as its main hero sees it.
class Fetter : public Record {
public:
    explicit Fetter(int id, int rank = 0, int level = 1, bool equip = false)
        : HeroID(id), Rank(rank), Level(level), Equip(equip) {}

    int HeroID; ///< the other hero
    int Rank;   ///< 0 until it is activated
    int Level;
    bool Equip;

private:
    static const Type description;
};

/// The player's bonds between heroes. Every bond adds to its main hero's power; the equipped ones also give attributes.
/// Both grow with the player's VIP level. Ranks cost materials, levels coins.
class FetterManager : public Record {
public:
    void Load(const Completion& onFinish);
    void Load(const std::string& connectText, const Completion& onFinish);
    /// From a list of bonds as the server sends the player's and an opponent's.
    static FetterMap ParseRecord(const Value& entries);

    /// The star that the other hero needs for the step from `rank`, and that step's materials.
    static int getRankCondition(int mainHeroID, int fetterHeroID, int rank);
    static int getRankMatID(int mainHeroID, int fetterHeroID, int rank);
    static List<Ref<Item>> getMatList(int mainHeroID, int fetterHeroID, int rank);
    static bool CanRankUp(int mainHeroID, int fetterHeroID, int rank, int fetterHeroStar);
    /// The coins for the step from `level`.
    static int getLevelCost(int level);
    /// A bond can't outgrow the player.
    static bool CanLevelUp(int level);

    bool checkCanEquip(int mainHeroID) const;
    /// These send nothing.
    void Equip(int mainHeroID, int fetterHeroID, const Action& onFinish = {});
    void UnEquip(int mainHeroID, int fetterHeroID, const Action& onFinish = {});

    // Requests (FetterManagerRequests.cpp)
    /// Raises the bond by a rank, or forms it, and takes the materials `il`.
    void RankUP(int mainID, int fetterID, const List<Ref<Item>>& il, const Completion& onFnish = {});
    /// Sends nothing. The coins wait in `PlayerWallet::fetterCoin` until the level is reported.
    void LevelUP(int mainID, int fetterID, int cost, const Action& onFnish = {});
    /// Counts one level of the bond into the batch.
    void RecordLevelUp(int mainID, int fetterID);
    /// Reports the batch and empties it. Accepted, it costs the waiting coins; refused, its levels are taken back.
    /// Without a batch, `done` runs at once.
    void SendLevelUp(const Completion& done = {});
    void ClearRecord();
    /// Reports the equipped bonds unless they are still the old pair, to which a refusal returns.
    void SendEquip(int mainID, int Oldfetter1, int Oldfetter2, const Completion& done = {});

    /// None when it hasn't been formed.
    Ref<Fetter> FindBond(int mainHeroID, int fetterHeroID) const;
    /// The other heroes of the first two equipped bonds, 0 for none.
    std::array<int, 2> EquippedPair(int mainHeroID) const;
    int getFetterPower(int mainHeroID) const;
    static int getFetterPower(int mainHeroID, const FetterMap& record, float ratePercent);
    /// Adds hundredths to `dict`.
    void getFetterAttribute(int mainHeroID, AttributeMap& dict) const;
    static void getFetterAttribute(int mainHeroID, const FetterMap& record, float ratePercent, AttributeMap& dict);
    /// What the player's VIP level makes of the tables' values.
    static float RatePercent();

    FetterMap FetterRecord;

    // The batch of level-ups that the bond page has gathered: one entry for each place in these lists
    List<int> heroIDList;
    List<int> FetterIDList;
    List<int> LevelsList; ///< the levels gained
    bool isNeedSend = false;

private:
    static const Type description;

    void SetEquipped(int mainHeroID, int fetterHeroID, bool equipped);
    void GainRank(int mainHeroID, int fetterHeroID);
};

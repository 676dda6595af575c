#pragma once
#include "game/foundation/Completion.h"
#include "game/model/special/Holding.h"
#include "game/rules/MineRules.h"

class Item;

/// A rune mine. When a team begins, the server fixes all that it will find; a stronger team is through sooner.
class Mine : public Record {
public:
    /// From the settings.
    static MineTerms Terms();

    /// The seconds of mining that are left; 0 when it is over or never began.
    int MineTimeCountDown() const;
    int TeamPower() const { return m_iTeamPower; }
    /// 1 where the server has sent no amount.
    int GetItemAmount(int index) const { return m_ItemAmountList.valueOr(index, 1); }
    /// What has been dug up so far; the finds in their order.
    int MinedCoins() const;
    List<Ref<Item>> MinedItems() const;
    /// Those for the highest level first.
    static void SortByLevel(List<Ref<Item>>& items);

    bool m_bUsing = false;
    DateTime m_UseTime; ///< when mining began, in UTC
    int m_iTeamPower = 0;
    List<std::string> m_ItemList;
    List<int> m_ItemAmountList;
    int m_iMineTime = 0; ///< seconds in all

protected:
    /// What the server says of a team that begins. `ReadRun` knows the names that most of its replies use.
    void SetRun(const Value& useTime, const Value& teamPower, const ValueList& itemIDs, const ValueList& amounts);
    void ReadRun(const CJsonValue& reply);

private:
    int MinedOf(int whole) const;
};

/// The mine that is the player's alone.
class MinePerson : public Mine {
public:
    explicit MinePerson(const CJsonValue& entry);

    static int MineTime(int teamPower) { return Terms().MiningSeconds(teamPower); }
    /// Sends the saved team `SingleRunes` in.
    void UseMine(const Completion& onFinished);
    /// Collects and shows the yield.
    void EndMine(const Completion& onFinished);

    List<int> m_HeroIDList; ///< by slot, 0 for an empty one
};

/// A mine that players take from each other. The player's team for it is the saved team `WorldMine`.
class MineWorld : public Mine {
public:
    using HeroData = Holding::HeroData;

    MineWorld() = default;
    explicit MineWorld(const CJsonValue& record) { Read(record); }

    bool IsOwn() const;
    void GetEmptyMine(const Completion& onFinished);
    /// Collects and shows the yield.
    void EndMine(const Completion& onFinished);
    /// The battle begins when the server agrees.
    void ChallengeMine(const Completion& onFinished);
    void ChallengeMineResult(bool win, const Completion& onFinished);

    int m_iID = 0;
    std::int64_t m_iOwnerID = 0;
    std::string m_sOwnerName, m_sGuildName; ///< an empty mine has no owner's name
    int m_iOwnerLevel = 0, m_iOwnerIconHero = 0;
    Dictionary<int, HeroData> m_HeroDataDict; ///< by hero id
    List<Ref<Hero>> m_Heros;                  ///< another player's have their power in `m_iTempPower`

private:
    void Read(const CJsonValue& record);
    void ReadEnd(const CJsonValue& reply);
    Result<> ReadChallenge(const CJsonValue& reply);
};

#pragma once
#include "game/data/DataTypes.h"
#include "game/data/FormationType.h"
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Formation;
class Item;

/// A box won in formation PvP. The player starts its unlocking, and opens it when the time is up, or sooner for gems.
class FormationGift : public Record {
public:
    explicit FormationGift(const CJsonValue& entry);
    explicit FormationGift(int index);

    bool IsLocked() const;
    bool IsCountingDown() const;
    bool IsReady() const;
    TimeSpan TimeLeft() const;
    /// The gems that open it now.
    int Price() const;

    int index;         ///< its place, from 1
    int type;          ///< its kind
    int level;         ///< the group in which it was won
    int isopen;        ///< a `FormationRules::BoxState`
    DateTime opentime; ///< on the server's calendar
};

/// A formation as it is kept.
struct FormationPVPHero {
    FormationType TeamType = FormationType::None;
    /// The main hero and up to two supporters.
    List<int> heroIDs;

    bool operator==(const FormationPVPHero&) const = default;
};

/// The player's formations, boxes and standing in formation PvP. The server learns of changed formations with the next
/// search for an opponent.
class FormationPVPManager : public Record {
public:
    /// Has to credit the items.
    using GiftHandler = void (*)(const List<Ref<Item>>& items);

    void LoadFormation(const Completion& done);

    // Formations, by their numbers from 1

    /// One that was never arranged is empty, and has the type of its number.
    FormationPVPHero GetHeroGroup(int number) const;
    Ref<Formation> GetFormation(int number) const;
    /// Some formation lacks its main hero.
    bool CheckListError() const;
    /// Gives the formations of those numbers the numbers 1, 2 and 3.
    void SwitchHeroInfoList(const List<int>& order);
    /// Adds `adddict` to the attributes.
    void AddFormationAttr(AttributeMap& attributes) const;
    /// Sends the formations. From the reply on, the fight counts as lost until its outcome is reported.
    void FindOpponent(const Callback<void(const CJsonValue& opponent)>& onFound, const Action& onFailed) const;

    // Boxes

    /// None for a place that is free.
    Ref<FormationGift> GetGiftData(int index) const;
    /// A box that was just won takes that place, locked.
    void AddFormationGift(int index, int kind, int group);
    /// A box counts down, and so no other can be started.
    bool CheckGiftIsOpenING() const;
    /// A box waits to be opened.
    bool CheckHint() const;
    void UnlockGift(const Ref<FormationGift>& gift, const Completion& done);
    void OpenGift(const Ref<FormationGift>& gift, GiftHandler take, const Completion& done);
    void OpenGiftForGems(const Ref<FormationGift>& gift, GiftHandler take, const Completion& done);

    bool IsHint = false;
    int Group = 0;
    int Score = 0;
    AttributeMap adddict; ///< the bonus of the formation that was computed last
    Dictionary<int, Ref<FormationGift>> GiftInforList;
    Dictionary<int, FormationPVPHero> HeroInforList;

private:
    void Read(const CJsonValue& reply);
    ValueMap FormationsToSend() const;
};

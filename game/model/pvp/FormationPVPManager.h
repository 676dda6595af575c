#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;

/// A box won in formation PvP.
class FormationGift : public Record {
public:
    /// The values of `isopen`.
    enum State { locked, unlocking, opened };

    explicit FormationGift(const CJsonValue& entry);
    explicit FormationGift(int index);

    int index;
    int type;
    int level;
    int isopen;
    DateTime opentime; ///< on the server's calendar
};

/// The player's standing in formation PvP.
class FormationPVPManager : public Record {
public:
    void LoadFormation(const Completion& done);

    /// A box that was just won takes that place, locked.
    void AddFormationGift(int index, int kind, int group);
    /// A box waits to be opened.
    bool CheckHint() const;
    /// Adds `adddict` to the attributes.
    void AddFormationAttr(AttributeMap& attributes) const;

    bool IsHint = false;
    int Group = 0;
    int Score = 0;
    AttributeMap adddict; ///< the bonus of the formation that was computed last
    Dictionary<int, Ref<FormationGift>> GiftInforList;

private:
    void Read(const CJsonValue& reply);
};

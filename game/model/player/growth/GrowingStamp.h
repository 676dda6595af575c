#pragma once
#include "game/foundation/time/DateTime.h"

/// One of the account's four stamps.
class GrowingStamp : public Record {
public:
    explicit GrowingStamp(int id = 0, int level = 0) : id(id), level(level) {}
    /// From the form in which the server sends stamps.
    explicit GrowingStamp(const ValueMap& dict);

    /// Until then it counts as a level lower.
    bool IsFinish() const;
    std::string getName() const;
    /// A line for each bonus that the player's stamp of this id gives.
    std::string getAttrString() const;

    int id = 0; ///< a `GrowingStampRecord::BuildID`
    int level = 0;
    DateTime FinishTime; ///< of the upgrade to `level`; compare it with `ServerClock::ServerUtcTime`

private:
    static const Type description;
};

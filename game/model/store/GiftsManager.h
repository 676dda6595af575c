#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;

/// A gift pack that the server sells for gems.
class Gift : public Record {
public:
    explicit Gift(const CJsonValue& entry);

    int Index;
    std::string Name;
    int Price;
};

/// The gift packs on sale, and how many of each the player has bought.
class GiftsManager : public Record {
public:
    void LoadGift(const Completion& done);
    void LoadGift(const std::string& connectText, const Completion& done);
    /// Lights the VIP page's badge, once a day, for a pack within reach that was never bought. It takes the profile
    /// and the sign-in state, so the login calls it again when all replies are in.
    void CheckPrivilegeHint();

    List<Ref<Gift>> GiftList; ///< the highest index first
    Dictionary<int, int> Gift_record;

private:
    void Read(const CJsonValue& reply);
};

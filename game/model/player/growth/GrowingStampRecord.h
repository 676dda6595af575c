#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"
#include "game/model/player/growth/GrowingStamp.h"

class CJsonValue;
class Item;

/// The account's stamps, one for each main attribute. Their screen shows their bonuses; no hero gains by them.
class GrowingStampRecord : public Record {
public:
    /// The ids of the stamps.
    struct BuildID {
        enum : int { StrBuild, DexBuild, IntBuild, VitBuild, count };
    };
    using StampMap = Dictionary<int, Ref<GrowingStamp>>;

    static bool IsBuild(int id) { return id >= 0 && id < BuildID::count; }

    void load(const Completion& onFinish);
    /// Raises the stamp once the server agrees; the caller takes the materials.
    void upgrade(int id, const Completion& onFinish);

    /// Empty while stamps are switched off; all four once they are open to the player.
    const StampMap& record();
    /// The bonuses by stamp, in hundredths. A stamp whose level has no effect has no entry.
    const Dictionary<int, AttributeMap>& attributeDict();
    int getAllPower();

    /// The level that counts: 0 while stamps aren't open to the player, one less while an upgrade runs.
    int getLevel(int id) { return getLevel(id, record()); }
    int getMaterialID(int id);
    std::string getIconName(int id) { return getIconName(id, getLevel(id)); }
    static std::string getIconName(int id, int level);
    /// What the next upgrade takes.
    List<Ref<Item>> GetMaterialList(int id);

    // The same for anybody's stamps
    static int getLevel(int id, const StampMap& stamps);
    static int getEffectID(int id, const StampMap& stamps);
    /// Adds the bonuses of all stamps to `dict`.
    static void getOteherAttr(const StampMap& stamps, AttributeMap& dict);
    static int StampAllPower(const StampMap& stamps);

private:
    static const Type description;

    Result<> ReadStamps(const CJsonValue& reply);
    void updateAttr(int id);

    StampMap _record;
    Dictionary<int, AttributeMap> _buildAttr;
};

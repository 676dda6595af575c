#pragma once
#include "game/data/DataTypes.h"

class ChestController;
class DObjectController;
class TreasureObject;

/// What is remembered of one chest, breakable object, trap, drop or heal ball while its room isn't built. The battle
/// keeps these for all rooms, and its checkpoint stores them.
class DungeonRoomObjectData : public Object {
public:
    /// As a position: none has been recorded.
    static constexpr Vec3 NoPosition{-100, -100, -100};

    DungeonRoomObjectData(std::string roomID, std::string type, std::string objectID, CampType camp);
    /// From what `ToData` gave. A senseless member raises a `Fault`.
    explicit DungeonRoomObjectData(const ValueMap& data);
    /// For something that lies on the floor.
    DungeonRoomObjectData(std::string roomID, std::string itemID, const Ref<TreasureObject>& treasure, bool isHealBall,
                          CampType camp);
    DungeonRoomObjectData(std::string roomID, std::string itemID, const SceneObject& place, bool isHealBall,
                          CampType camp);

    /// These take the object's pose in the world, and within its parent.
    void UpdateTransform(const SceneObject& object);
    void UpdateLocalTransform(const SceneObject& object);
    /// Leaves out what has its default, the item's quality, the sound's delay and the live objects.
    ValueMap ToData() const;

    CampType Camp = CampType::None;
    /// A chest's number in the dungeon, an object's or a trap's place in its folder, or a drop's item.
    std::string ObjectID = "-1";
    std::string belongToRoomID;
    /// A chest's type, an object's kind, "TreasureObject" or "HealBall"; empty for a trap.
    std::string objectType;
    /// Also: destroyed.
    bool isOpened = false;
    bool isInGame = false, isCanInterAct = false;
    Vec3 position = NoPosition;
    Quat rotation;
    Vec3 scale;

    // Of a drop
    int goldAmount = 0, healPercent = 0, itemQuality = 0;
    std::string DropSound, QualitySound, PickSound;
    float DropSoundTime = 0;

    // While its room is built
    Ref<DObjectController> thisRoomDObjController;
    Ref<ChestController> thisRoomChestController;
    Ref<TreasureObject> thisRoomTreasureController;
};

/// The members of a record's stored form.
struct DungeonRoomObjectDataKey {
    static constexpr const char *BelongToRoomID = "BRID", *objectType = "Otp", *ObjectID = "OID", *Camp = "CAMP";
    static constexpr const char *Position = "Pos", *Rotation = "Rot", *Scale = "sca";
    static constexpr const char *GoldAmount = "GA", *HealPercent = "HP";
    static constexpr const char *DropSoundName = "DSN", *QualitySoundName = "QSN", *PickSoundName = "PSN";
    static constexpr const char *IsOpened = "Opd", *IsInGame = "IG", *IsCanInterAct = "CI";
    static constexpr Quat DefaultRot{};
    static constexpr Vec3 DefaultSca{};
};

/// As dungeon files and checkpoints spell the values of `CampType`.
inline const List<std::string_view> campNames{"None", "PcCamp", "EnemyCamp"};

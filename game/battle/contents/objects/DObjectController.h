#pragma once
#include "game/battle/characters/actors/IController.h"

class DungeonRoomObjectData;

struct CharCreateData;

/// Something in a room that can be broken.
// Unfinished: all but its kind.
class DObjectController : public IController {
public:
    bool InterAct(InterActiveInfo& info) override;
    /// A hit without a skill, which only the frailest objects take.
    bool EmptyHit(const Ref<IController>& actor, int damage);
    void SetRoomObjectData(const Ref<DungeonRoomObjectData>& record);

    std::string DObjectType;
    /// The effect of its breaking.
    std::string SFXFileName;
    int monsterID = 0;

    void Init(const CharCreateData& data, std::string dobjType);
};

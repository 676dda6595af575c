#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/characters/factory/CharCreateData.h"

class CharController;
class CustomBscPoseController;
class DObjectController;
class DungeonChest;
class DungeonDObject;
class DungeonRoomExit;
class DungeonRoomObjectData;
class NPCController;
class PreloadSet;
class TreasureManager;
namespace Game {
class MonsterInfo;
}

/// Builds everything that stands in a battle, a town or a menu from its table rows and its model. What can't be built
/// is named in the log and answered with nothing. The caller registers an actor; only traps, towers and mines are
/// registered here.
class CharMaker {
public:
    using CharCreateData = ::CharCreateData;

    /// Where new effects wait.
    static constexpr Vec3 vObjPopPositon{10000, 10000, 10000};

    // Heroes

    /// `mine` is false for the copy of a hero that another device steers.
    static Ref<SceneObject> CreateCharacter(const Ref<Hero>& hero, EICtrlType kind, CampType camp, bool mine);
    static Ref<SceneObject> CreatePCController(const CharCreateData& data, EICtrlType kind, CampType camp, bool mine);
    /// The form that the owner can turn into.
    static Ref<SceneObject> CreateExChangeCtrl(int type, int id, const Ref<CharController>& owner);
    static Ref<SceneObject> CreateWingFor(const Ref<SceneObject>& character, int wingID);
    static Ref<SceneObject> CreateUICharacter(const Ref<Hero>& hero);

    // Monsters

    /// The original of which the pool makes its copies.
    static Ref<NPCController> PreCreateMonster(std::string_view modelName, int poseID);
    static Ref<NPCController> PreCreateMonster(const Game::MonsterInfo& monster);
    /// Takes a body from the pool and begins its life.
    static Ref<NPCController> CreateMonster(const Ref<Game::EnemyInfo>& entry, bool mainTarget, float attrRate);
    static Ref<CustomBscPoseController> CreateCustomBscPose();

    // What stands in a room

    static void InitTrap(const Ref<SceneObject>& model, bool mainTarget, float attrRate,
                         const Ref<DungeonRoomObjectData>& record);
    static void InitRune(const Ref<SceneObject>& rune, float attrRate);
    static void InitExit(const Ref<DungeonRoomExit>& exit);
    static void InitChest(const Ref<DungeonChest>& chest, const Ref<DungeonRoomObjectData>& record, bool canInterAct);
    static void InitDObject(const Ref<DungeonDObject>& object, float attrRate);
    static Ref<TreasureManager> InitTreasure(const Ref<SceneObject>& object);

    // Small services

    /// False too for a take that doesn't exist.
    static bool HasFlyItem(std::string_view takeName);
    static void ChangeChildLayer(const Ref<SceneObject>& parent, std::string_view layerName);
    static void AssignSFX(const Ref<SceneObject>& character, const Ref<SceneObject>& effect);

    /// Starts a figure that a room of the town has placed.
    static void InitLobbyCharacter(const Ref<SceneObject>& figure, EICtrlType kind);

    // Preloading

    static void PreloadSkills(const List<int>& skillIDs, const List<int>& talents, PreloadSet& assets,
                              PreloadSet& sounds);
    static void PreloadSkill(int skillID, const List<int>& talents, PreloadSet& assets, PreloadSet& sounds);
    static void PreloadAnimation(int poseID, PreloadSet& assets, PreloadSet& sounds, bool shortUlt, bool exSkill1,
                                 bool exSkill2, bool exSkill3, const List<std::string>& replacedTakes,
                                 const List<std::string>& replacedShortTakes);
    /// The monsters that the preloaded skills can call up.
    static inline List<int> minionIDs;
    // Unfinished: the rest of the preload lists, the town's figures, and the hooks and copies for two devices.
};

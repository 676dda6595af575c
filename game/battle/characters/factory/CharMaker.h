#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/characters/factory/CharCreateData.h"
#include "game/battle/characters/factory/CreationHook.h"

class BscFullData;
class CharController;
class CustomBscPoseController;
class DObjectController;
class DungeonChest;
class DungeonDObject;
class DungeonRoomExit;
class DungeonRoomObjectData;
class NPCController;
class PreloadSet;
class ResourcesLoader;
class TrapController;
class TreasureManager;
class WingParameter;
namespace Game {
class MonsterInfo;
}

/// Builds everything that stands in a battle, a town or a menu from its table rows and its model. What can't be built
/// is named in the log and answered with nothing. The caller registers an actor; only traps, towers and mines are
/// registered here.
///
/// A hero is built whole, once. Monsters come and go by the dozen, so while the battle loads `StockMonsters` fills
/// `NPCPool` with bodies, and `CreateMonster` only begins a life in one of them. For the same reason the `Preload…`
/// operations list in advance every file that a skill can come to need.
class CharMaker {
public:
    using CharCreateData = ::CharCreateData;

    /// Where new effects wait.
    static constexpr Vec3 vObjPopPositon{10000, 10000, 10000};
    /// Rows of the table "pose".
    static constexpr int goldenChestPoseID = 201, silverChestPoseID = 204, copperChestPoseID = 205,
                         lowChestPoseID = 206;
    static constexpr int goldenChestSmallPoseID = 209, silverChestSmallPoseID = 210, copperChestSmallPoseID = 211,
                         lowChestSmallPoseID = 212;

    // Heroes (CharMaker.cpp)

    /// `mine` is false for the copy of a hero that another device steers.
    static Ref<SceneObject> CreateCharacter(const Ref<Hero>& hero, EICtrlType kind, CampType camp, bool mine);
    static Ref<SceneObject> CreatePCController(const CharCreateData& data, EICtrlType kind, CampType camp, bool mine);
    /// The form that the owner can turn into; `id` is its row of the hero table, and only type 0 exists.
    static Ref<SceneObject> CreateExChangeCtrl(int type, int id, const Ref<CharController>& owner);
    /// A hero at the very start of its career.
    static bool CreateHero(int heroID, Ref<Hero>& hero);
    /// Nothing, and no word about it, for a wing that has no model.
    static Ref<SceneObject> CreateWingFor(const Ref<SceneObject>& character, int wingID);
    static Ref<SceneObject> CreateWing(const Ref<WingParameter>& mounts, int wingArtTableID, SceneObject& character);

    // Monsters

    /// The original of which the pool makes its copies.
    static Ref<NPCController> PreCreateMonster(std::string_view modelName, int poseID);
    static Ref<NPCController> PreCreateMonster(const Game::MonsterInfo& monster);
    /// Sees to it that the pool has that many idle bodies; false when the model is missing.
    static bool StockMonsters(const Game::MonsterInfo& monster, int wanted);
    /// Takes a body from the pool and begins its life.
    static Ref<NPCController> CreateMonster(const Ref<Game::EnemyInfo>& entry, bool mainTarget, float attrRate);
    static Ref<CustomBscPoseController> CreateCustomBscPose();

    // Figures that don't fight (CharMakerFigures.cpp)

    static Ref<SceneObject> CreateUICharacter(const Ref<Hero>& hero);
    /// It gets its model when it first comes into view.
    static Ref<SceneObject> CreateLobbyCharacter(const Ref<Hero>& hero, EICtrlType kind, int lobbyType);
    static Ref<SceneObject> CreateLobbyCharacter(const CharCreateData& data, EICtrlType kind, int lobbyType);
    /// For one that a room of the town brings along.
    static void InitLobbyCharacter(const Ref<SceneObject>& figure);
    /// The bare models of what another device runs. The first also finds objects and traps; a wing of -1 is none.
    static Ref<SceneObject> CreateRemoteCharacter(std::string_view modelName, int wingID,
                                                  const Ref<ResourcesLoader>& loader);
    static Ref<SceneObject> CreateRemotePlayerCharacter(std::string_view modelName, const Ref<ResourcesLoader>& loader);
    static void ChangeChildLayer(const Ref<SceneObject>& parent, std::string_view layerName);
    static void AssignSFX(const Ref<SceneObject>& character, const Ref<SceneObject>& effect);
    /// The engine has no materials that take time to make.
    static bool CheckMaterialLoaded(const Ref<SceneObject>& /*object*/) { return true; }

    // What stands in a room (CharMakerObjects.cpp). One without a row of the object table stays mere scenery.

    static void InitTrap(const Ref<SceneObject>& model, bool mainTarget, float attrRate,
                         const Ref<DungeonRoomObjectData>& record);
    static void InitRune(const Ref<SceneObject>& rune, float attrRate);
    static void InitExit(const Ref<DungeonRoomExit>& exit);
    static void InitChest(const Ref<DungeonChest>& chest, const Ref<DungeonRoomObjectData>& record, bool canInterAct);
    static void InitDObject(const Ref<DungeonDObject>& object, float attrRate);
    /// For one that another device has made.
    static void SyncDObject(const Ref<DObjectController>& object, float attrRate, int monsterID, std::string_view type);
    static Ref<TreasureManager> InitTreasure(const Ref<SceneObject>& object);

    // Preloading (CharMakerPreload.cpp). These add paths to the two sets, and pass over what is missing.

    static void PreloadSkills(const List<int>& skillIDs, const List<int>& talents, PreloadSet& assets,
                              PreloadSet& sounds);
    static void PreloadSkill(int skillID, const List<int>& talents, PreloadSet& assets, PreloadSet& sounds);
    static void PreloadEffects(const List<int>& effectIDs, const List<int>& talents, PreloadSet& assets,
                               PreloadSet& sounds);
    static void PreloadEffect(int effectID, const List<int>& talents, PreloadSet& assets, PreloadSet& sounds);
    static void PreloadSkillSFXs(const List<int>& ids, PreloadSet& assets, PreloadSet& sounds);
    static void PreloadSkillSFX(int id, PreloadSet& assets, PreloadSet& sounds);
    /// All takes of a row of the table "pose"; see `CommonData::TryGetPoseList`.
    static void PreloadAnimation(int poseID, PreloadSet& assets, PreloadSet& sounds, bool shortUlt = false,
                                 const List<std::string>& replacedTakes = {},
                                 const List<std::string>& replacedShortTakes = {});
    static void PreloadPose(std::string_view takeName, PreloadSet& assets, PreloadSet& sounds);
    static void PreloadBscTakeDatas(const BscFullData& take, PreloadSet& assets, PreloadSet& sounds);
    static bool HasFlyItem(std::string_view takeName);

    /// The monsters that the preloaded skills can summon. Whoever stocks them empties it.
    static inline List<int> minionIDs;

    // A battle on two devices listens here

    /// With the model, the pose, the boss kind, the wing, and whether it is switched on.
    static inline CreationHook<const Ref<IController>&, const std::string&, int, int, int, bool, EICtrlType, CampType>
        onPlayerCreated;
    static inline CreationHook<const Ref<SceneObject>&, const std::string&, int, int, int, bool> onNPCCreated;
    /// With the attribute rate and the level.
    static inline CreationHook<const Ref<DObjectController>&, float, int> onDobjectCreated;
    static inline Event<void(const Ref<NetworkRemoteCharacter>&, const Ref<SceneObject>&)> onNpcReset;
    static inline Event<void(const Ref<TrapController>&)> onCanBeAttakTrapCreated;

private:
    /// Through the loader when there is one; nothing when it is missing.
    static Ref<SceneObject> LoadModel(std::string_view path, const Ref<ResourcesLoader>& loader);
    static Ref<ResourcesLoader> SceneLoader();
    /// A copy of "Model/<name>" under that name, whose own materials are noted.
    static Ref<SceneObject> CopyModel(std::string_view modelName, const Ref<ResourcesLoader>& loader);
    /// What a fighter needs beside its controller, where its template hasn't brought it.
    static void AddFighterParts(SceneObject& body);
    static void MirrorNPC(CharController& character, int poseID);
};

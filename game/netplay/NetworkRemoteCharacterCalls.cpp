// What mirrors tell each other once: each sender stands before its receiver.
#include "engine/animation/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinRenderer.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/flow/cameras/GroundMarks.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDPoolObject.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/fx/rendering/Renderable.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/heroes/Hero.h"
#include "game/netplay/NetworkClientMain.h"
#include "game/netplay/NetworkRemoteCharacter.h"
#include "game/netplay/NetworkServerMain.h"
#include "game/netplay/session/NetworkController.h"

namespace {

constexpr std::string_view hitKey = "IAInfo";

void SetLighting(SceneObject& copy) {
    for (const Ref<Renderer>& part : copy.allBelow<Renderer>(Search::includeInactive)) part->receivesShadows = false;
}

} // namespace

void NetworkRemoteCharacter::AnswerCalls() {
    using Self = NetworkRemoteCharacter;
    view->answer("RPC_CreateRemotePlayer", Caller::owner, this, &Self::RPC_CreateRemotePlayer);
    view->answer("RPC_ResetRemoteNpc", Caller::owner, this, &Self::RPC_ResetRemoteNpc);
    view->answer("RPC_SetActive", Caller::owner, this, &Self::RPC_SetActive);
    view->answer("RPC_CreateRemoteNpc", Caller::host, this, &Self::RPC_CreateRemoteNpc);
    view->answer("RPC_CreateRemoteDObject", Caller::host, this, &Self::RPC_CreateRemoteDObject);
    view->answer("RPC_CreateCamera", Caller::host, this, &Self::RPC_CreateCamera);
    view->answer("RPC_SyncCharAttribute", Caller::host, this, &Self::RPC_SyncCharAttribute);
    view->answer("RPC_SyncCollisionShape", Caller::host, this, &Self::RPC_SyncCollisionShape);
    view->answer("RPC_resetCanBeAttackTrap", Caller::host, this, &Self::RPC_resetCanBeAttackTrap);
    view->answer("RPC_DObjectExplode", Caller::host, this, &Self::RPC_DObjectExplode);
    view->answer("RPC_PlayIn", Caller::host, this, &Self::RPC_PlayIn);
    view->answer("RPC_SendNetworkingMessage", Caller::host, this, &Self::RPC_SendNetworkingMessage);
}

// Making the copies. A mirror makes one at most.

void NetworkRemoteCharacter::AdoptCopy(const Ref<SceneObject>& copy, bool active, int poseID, bool isBuilding) {
    copy->setParent(&object());
    Initialize(copy, poseID, isBuilding);
    copy->setActive(active);
    NetworkController::Trace("Create ", object().name, '.');
}

void NetworkRemoteCharacter::RPC_CreateRemotePlayer(const std::string& modelName, int poseID, int wingID, bool active) {
    if (initialized) return;
    Name("PC");
    isHero = true;
    if (NetworkServerMain::Instance()) {
        const Ref<SceneObject> hero = CreateGuestsHero(modelName, poseID, wingID);
        if (!hero) return;
        Initialize(hero, poseID, false);
        return SyncCharAttribute();
    }
    // This device may be in an ordinary battle, with the session merely open.
    if (!NetworkClientMain::Instance() && !LobbyMain::Instance()) return;
    const Ref<SceneObject> copy = CharMaker::CreateRemotePlayerCharacter(modelName, nullptr);
    if (!copy) return;
    AdoptCopy(copy, active, poseID, false);
    // A figure of the town goes with the town.
    if (LobbyMain::Instance()) object().setParent(&LobbyMain::Instance()->object());
    const Ref<SceneObject> wing = wingID > 0 ? CharMaker::CreateWingFor(copy, wingID) : nullptr;
    if (const Ref<CharAnimation> fighter = charAnimation.as<CharAnimation>(); fighter && wing)
        fighter->SetWingAnimation(wing->allBelow<ClipPlayer>());
}

// Only a hero of the team that its owner has announced, and always as an opponent.
Ref<SceneObject> NetworkRemoteCharacter::CreateGuestsHero(const std::string& modelName, int poseID, int wingID) {
    NetworkServerMain& host = *NetworkServerMain::Instance();
    const Ref<Hero> source = host.FindHeroData(view->owner(), modelName, poseID, wingID);
    const Ref<SceneObject> copy =
        source ? CharMaker::CreateCharacter(source, EICtrlType::Enemy, CampType::EnemyCamp, false) : nullptr;
    if (!copy) return nullptr;
    const Ref<PCController> hero = copy->get<PCController>();
    // A mind of its own would pull against its owner.
    if (const Ref<iAI> mind = std::exchange(hero->AI, nullptr)) mind->destroy();
    hero->AccountName = source->Name();
    host.SyncEnemyPlayer(hero);
    host.AddTeamMember(view->owner(), copy);
    return copy;
}

void NetworkRemoteCharacter::RPC_CreateRemoteNpc(const std::string& modelName, int poseID, int wingID, bool active,
                                                 bool isBuilding) {
    if (initialized) return;
    Name("NPC");
    if (const Ref<SceneObject> copy = CharMaker::CreateRemoteCharacter(modelName, wingID, nullptr))
        AdoptCopy(copy, active, poseID, isBuilding);
}

void NetworkRemoteCharacter::RPC_CreateRemoteDObject(const std::string& ModelName, float attr_rate, int monsterID,
                                                     const std::string& DObjectType) {
    const Ref<NetworkClientMain> scene = NetworkClientMain::Instance();
    if (initialized || !scene) return;
    Name("NPC");
    const Ref<SceneObject> copy = CharMaker::CreateRemoteCharacter(ModelName, -1, scene->loader());
    if (!copy) return;
    CharMaker::SyncDObject(copy->getOrAdd<DObjectController>(), attr_rate, monsterID, DObjectType);
    AdoptCopy(copy, true, -1, false);
}

void NetworkRemoteCharacter::RPC_CreateCamera() {
    if (initialized || !(OrigCamera = Camera::main())) return;
    Name("Camera");
    m_Camera = SceneObject::create(object().name, &object())->add<Camera>();
    m_Camera->copyFrom(*OrigCamera);
    m_Camera->depth += 0.5f;
    initialized = true;
}

// Health

void NetworkRemoteCharacter::SyncCharAttribute() {
    const Ref<CharacterAttribute> numbers = ictrl ? ictrl->CharAttr() : nullptr;
    if (!PeerNetwork::isHost() || !numbers) return;
    AttributSynced = OwnCharacterAttribute = true;
    MaxHP = numbers->MaxHP();
    view->call("RPC_SyncCharAttribute", CallMode::othersBuffered, MaxHP, HP(), ictrl->Camp());
}

void NetworkRemoteCharacter::RPC_SyncCharAttribute(int maxHP, int health, CampType camp) {
    AttributSynced = true;
    MaxHP = std::max(maxHP, 1);
    _Hp = std::clamp(health, 0, MaxHP);
    if (!character || IsMine()) return;
    if (!ictrl) DressCopy(camp);
    BindBar(camp);
}

// Figures share their materials by a key, and this device may have the same model in the other camp.
void NetworkRemoteCharacter::DressCopy(CampType camp) {
    if (!hitFlash) {
        hitFlash = object().add<HitFlash>();
        (hitFlash->renderable = make<Renderable>())->FindRenderers(character, false, true, false);
        if (const Ref<NetworkClientMain> scene = NetworkClientMain::Instance(); scene && isHero)
            GroundMarks::Make(*scene->loader(), camp == CampType::PcCamp ? GroundMarks::opponent : GroundMarks::ally,
                              character);
    }
    const Ref<Renderable> looks = hitFlash->renderable;
    looks->SetLiftTimeMaterials(concat(character->name, "_Copy_", camp == CampType::PcCamp));
    for (const auto& [skin, materials] : Renderable::getLiftTimeMaterials(looks->liftTimeName))
        CharController::SetARAMOutlineColorFor(materials, camp);
    hitFlash->Init(looks);
}

void NetworkRemoteCharacter::BindBar(CampType camp) {
    const BarColor color = camp == CampType::EnemyCamp ? BarColor::Red : BarColor::Blue;
    if (!HUDObj) HUDGameUI::BindHUD(*character, HUDObj, color);
    if (!HUDObj) return;
    HUDHPBar& bar = *HUDObj->HUDHPBarPosControl;
    bar.SetBarColor(color);
    bar.UpdateValue(_Hp, MaxHP);
    if (!isHero) return;
    bar.Add_ARAM_Type_Bar(ARAM_Bar_Type::NORMAL, 0);
    bar.Update_ARAM_Type_MaxHp(MaxHP);
}

void NetworkRemoteCharacter::SendNetworkingMessage(const ValueMap& data, SendType route, MessageType type) {
    const bool isHost = PeerNetwork::isHost();
    if (type != MessageType::InterActInfo || route == (isHost ? SendType::ToServer : SendType::ToClient)) return;
    hasBeenHit = true;
    view->call("RPC_SendNetworkingMessage", route == SendType::ToAll ? CallMode::all : CallMode::others,
               toJson(ValueMap{{std::string(hitKey), data}}));
}

void NetworkRemoteCharacter::RPC_SendNetworkingMessage(const std::string& json) {
    const Result<Value> message = parseJson(json);
    if (!ictrl || !message || !(*message)[hitKey].isMap()) return;
    if (std::optional<InterActiveInfo> hit = InterActiveInfo::GetData((*message)[hitKey].map())) ictrl->InterAct(*hit);
    else logWarning(object().name, " has been sent a senseless hit.");
}

// Coming and going

void NetworkRemoteCharacter::ResetLocalNpc(const Ref<NetworkRemoteCharacter>& mirror, const Ref<SceneObject>& npc) {
    if (!mirror || !mirror->IsMine()) return;
    mirror->isKnownActive = true;
    mirror->view->call("RPC_ResetRemoteNpc", CallMode::others, npc->position(), npc->forward());
}

void NetworkRemoteCharacter::RPC_ResetRemoteNpc(Vec3 position, Vec3 forward) {
    if (!character) return;
    RPC_SetActive(true);
    MoveCopy(position, forward);
    SetLighting(*character);
}

void NetworkRemoteCharacter::RPC_SetActive(bool active) {
    if (!character) return;
    syncEndPosition.reset();
    lastMotion = -1;
    // A broken object is taken away for its fragments.
    if (ictrl.as<DObjectController>()) return active ? void() : RPC_DObjectExplode();
    if (const Ref<PCController> hero = ictrl.as<PCController>()) {
        // Its death and its revival are the host's own business.
        if (hero->IsDead()) return;
        hero->SetInOutSetting(active);
    }
    character->setActive(active);
}

void NetworkRemoteCharacter::PlayIn() { view->call("RPC_PlayIn", CallMode::others); }

void NetworkRemoteCharacter::RPC_PlayIn() {
    if (const Ref<PCController> hero = ictrl.as<PCController>()) hero->PCIn();
}

void NetworkRemoteCharacter::SendDObjectExplode() {
    if (PeerNetwork::isHost()) view->call("RPC_DObjectExplode", CallMode::others);
}

void NetworkRemoteCharacter::RPC_DObjectExplode() {
    const Ref<DObjectController> breakable = ictrl.as<DObjectController>();
    if (!breakable) return;
    SetHP(0); // This shows what it has lost. The blow below is made up, so it has no number of its own.
    InterActiveInfo blow;
    blow.m_Type = InterActType::HIT;
    blow.m_iDamage = MaxHP;
    breakable->InterAct(blow);
}

// What stands in the way

void NetworkRemoteCharacter::ResetCanBeAttackTrap(const Ref<TrapController>& trap) {
    const Ref<NetworkRemoteCharacter> mirror = trap->networking;
    if (!mirror) return;
    ResetLocalNpc(mirror, &trap->object());
    mirror->SyncCollisionShape();
    mirror->view->call("RPC_resetCanBeAttackTrap", CallMode::others);
}

void NetworkRemoteCharacter::RPC_resetCanBeAttackTrap() {
    if (character) SetLighting(*character);
}

void NetworkRemoteCharacter::SyncCollisionShape() {
    if (Shape) view->call("RPC_SyncCollisionShape", CallMode::others, toJson(Shape->ToData()));
}

void NetworkRemoteCharacter::RPC_SyncCollisionShape(const std::string& data) {
    const Result<Value> form = parseJson(data);
    if (!character || !form) return;
    const Ref<CollisionShape> shape = ictrl && ictrl->Shape() ? ictrl->Shape() : object().getOrAdd<CollisionShape>();
    if (const Result<> taken = shape->SyncData(*form); !taken) return logWarning(object().name, ": ", taken.error());
    Shape = shape;
    Shape->SetOwner(character);
    shapePlace.reset();
    LayShapeUnderCopy();
}

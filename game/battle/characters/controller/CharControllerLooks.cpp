// Which materials a character wears. `Renderable` keeps the sets; this chooses one, and builds those with a rim.
#include "engine/render/Material.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/fx/rendering/Renderable.h"
#include "game/fx/rendering/ShaderSettings.h"

namespace {

enum RimColorType { noRim, blueRim, orangeRim };

constexpr Color ownSideOutline{46 / 255.f, 61 / 255.f, 163 / 255.f, 1}, otherSideOutline{1, 0, 0, 1};
constexpr float sideOutlineWidth = 0.025f;

/// The keys of the sets with a rim that have been built in this scene.
List<std::string> RimMaterial;

/// The first of the properties that the material has, or nothing.
const char* FirstPropertyOf(const Material& material, std::initializer_list<const char*> properties) {
    for (const char* property : properties)
        if (material.has(property)) return property;
    return nullptr;
}

/// The same model may fight on both sides, so each side has a set of its own for it.
void DressForSide(CharController& fighter) {
    const Renderable& looks = *fighter.renderable;
    const std::string_view ending = fighter.Camp() == CampType::PcCamp ? "_OwnSide" : "_OtherSide";
    const std::string& worn = looks.liftTimeName;
    fighter.SetLiftTimeMaterials(worn.ends_with(ending) ? worn : concat(worn, ending));
    const Renderable::MaterialSet& set = Renderable::getLiftTimeMaterials(worn);
    for (const auto& [name, materials] : set) CharController::SetARAMOutlineColorFor(materials, fighter.Camp());

    List<Ref<SkinRenderer>> wings;
    for (int i = 0; i < std::min(looks.liftTimeNames.size(), looks.renderers.size()); ++i)
        if (!set.contains(looks.liftTimeNames[i])) wings.add(looks.renderers[i]);
    fighter.ChangeARAMOutlineColor(wings, fighter.Camp());
}

bool MayWearRim(int bossKind) {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (!scene || !scene->EliteMaterial() || scene->GameMode(Game::BattleType::WorldBoss)) return false;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return bossKind != BossKind::Goblin && !(BossKind::IsEliteOrBoss(bossKind) && battle && battle->IsOpeningDragon());
}

} // namespace

void CharController::ChangeShaderForOption() {
    const Ref<HitFlash> flash = object().get<HitFlash>();
    if (!flash || !flash->ResetHitFlash()) renderable->ResetMaterials();

    std::string key = renderable->liftTimeName;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || battle->State() == ZephMainController::GameState::FIGHTING)
        key = ChangeShaderToRim_(ColorType(), key);
    SetLiftTimeMaterials(key);

    using enum Game::BattleType;
    if (const Ref<Scene3D> scene = Scene3D::Scene3DInstance(); scene && scene->GameMode(ARAMStory, ARAM, Mine))
        DressForSide(*this);
}

void CharController::SetLiftTimeMaterials(std::string_view key) { renderable->SetLiftTimeMaterials(key); }

int CharController::ColorType() {
    if (CharAttr()->RimColor() > 0) return CharAttr()->RimColor();
    const int kind = CharAttr()->Boss();
    return BossKind::IsBoss(kind) ? orangeRim : kind == BossKind::Elite ? blueRim : noRim;
}

Color CharController::GetColorByColorType(int colorType) {
    if (colorType == blueRim) return {0, 0.51f, 1, 1};
    return colorType == orangeRim ? Color{1, 0.6f, 0, 1} : Color{0, 0, 0, 0};
}

std::string CharController::ChangeShaderToRim_(int colorType, const std::string& origKey) {
    if (colorType <= noRim || !MayWearRim(CharAttr()->Boss())) return origKey;
    const std::string key = GetColorTypeKeyName(modelName, colorType);
    if (RimMaterial.contains(key)) return key;

    for (int i = 0; i < std::min(renderable->liftTimeNames.size(), renderable->renderers.size()); ++i) {
        Renderable::Materials rimmed;
        for (const Ref<Material>& worn : renderable->renderers[i]->materials)
            if (!worn) rimmed.add(nullptr);
            else if (ShaderSettings::ContainsUVChangingAlphaBlended(worn)) rimmed.add(worn->copy());
            else rimmed.add(CreateRimMaterial(GetColorByColorType(colorType), *worn));
        Renderable::AddLiftTimeMaterials(key, renderable->liftTimeNames[i], std::move(rimmed));
    }
    RimMaterial.add(key);
    return key;
}

Ref<Material> CharController::CreateRimMaterial(Color color, const Material& original) {
    const Ref<Material> rimmed = Scene3D::Scene3DInstance()->EliteMaterial()->copy();
    if (const char* tint = FirstPropertyOf(original, {"_Color", "_DyeColor"}))
        rimmed->setColor("_Color", original.color(tint));
    if (const char* picture = FirstPropertyOf(original, {"_MainTexture", "_MainTex", "_DyeTex"});
        picture && original.texture(picture))
        rimmed->setTexture("_MainTex", original.texture(picture));
    rimmed->setColor("_RimColor", color);
    return rimmed;
}

void CharController::ClearStaticManagedData() { RimMaterial.clear(); }

void CharController::ChangeARAMOutlineColor(const List<Ref<SkinRenderer>>& skins, CampType camp) {
    for (const Ref<SkinRenderer>& skin : skins)
        if (skin) SetARAMOutlineColorFor(skin->ownMaterials(), camp);
}

void CharController::SetARAMOutlineColorFor(const List<Ref<Material>>& materials, CampType camp) {
    for (const Ref<Material>& material : materials) {
        if (!material) continue;
        if (material->has("_OutlineColor"))
            material->setColor("_OutlineColor", camp == CampType::PcCamp ? ownSideOutline : otherSideOutline);
        if (material->has("_Outline")) material->setNumber("_Outline", sideOutlineWidth);
    }
}

void CharController::SetVisible(bool shown) {
    if (visible == shown) return;
    visible = sceneEnablePersonalEffect = shown;
    EnablePersonalEffect(shown);
    for (const Ref<SkinRenderer>& skin : renderable->renderers)
        if (skin) skin->setEnabled(shown);
}

void CharController::EnablePersonalEffect(bool enable) {
    renderable->EnablePersonalEffect(sceneEnablePersonalEffect && enable);
}

void CharController::EnablePersonalParticles(bool enable) {
    renderable->EnablePersonalParticles(sceneEnablePersonalParticles && enable);
}

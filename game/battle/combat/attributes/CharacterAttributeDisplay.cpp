#include "engine/render/Texture.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/data/CommonData.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"

void CharacterAttribute::SetHeadTexture() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (HeadTexture || headIconName.empty() || !scene) return;
    HeadTexture = scene->loader()->GetAsset(concat("Texture/Icon/", headIconName)).as<Texture>();
}

void CharacterAttribute::PlayHurtDisplay(const Ref<IController>& attacker) {
    PlayCombatSound(attacker, object(), HurtSound);
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (HurtSFX.empty() || (battle && !battle->Flag_DoHitEffect)) return;
    const Ref<GameSFX> effect = SFXPools::Instance()->GetPoolSFX(HurtSFX, true, SFXPools::CharacterFolder);
    if (!effect) return;

    const Ref<CharController> striker = attacker.as<CharController>();
    const Vec3 contact = striker ? striker->CharAnimation()->GetHitPosition() : Vec3();
    const bool hasContact = contact != Vec3();
    const Ref<CharController> player = hasContact && battle ? battle->MainPC() : nullptr;
    effect->object().setPosition(hasContact ? contact : object().position());
    effect->object().setRotation(Quat::lookingAlong(player ? player->Position() - contact : object().forward()));
}

void CharacterAttribute::LogAttr(const AttributeMap& values) {
    for (const auto& [attribute, value] : values) logInfo(CommonData::ItemAttrToString(attribute), " : ", value);
}

void CharacterAttribute::LogSkinAttr(const AttributeMap& values) {
    if (!values.empty()) logInfo("Skin Attr :");
    LogAttr(values);
}

void CharacterAttribute::LogWingAttr(const AttributeMap& values) {
    if (!values.empty()) logInfo("Wing Attr :");
    LogAttr(values);
}

void CharacterAttribute::LogPartAttr(std::string_view itemName, const AttributeMap& values) {
    logInfo(itemName);
    LogAttr(values);
}

void CharacterAttribute::LogEquipAttr(int itemID, const AttributeMap& values) {
    LogPartAttr(Translations::text(TheTables().mItemTable.GetValue(itemID, "Item_Name", "")), values);
}

/*
 * Runs an offer of two buffs from its appearance to the tap that ends it. ShowSkill fills both
 * cards and shows them large, and ShrinkOffer later moves them aside if no choice has cleared them
 * away. A tap goes to Choose, which hands the buff to the rules, adds its icon to the player's row
 * and leaves the closing to CloseNow. The flag isClickSkill ties these together: it is false only
 * between an offer and its first tap.
 */
#include "game/battle/hud/aram/HUDAramUI.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/controls/HUDSeeThrough.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/screen/UIAutoResize.h"

DESCRIBE(HUDAramUI, selectSkillUI, skillButtonA, skillButtonB, skillSpriteA, skillSpriteB, skillNameA, skillNameB,
         skillinfoA, skillinfoB, pcSkillGrid, enemySkillGrid, iconPrefab, ("private"), CloseNow, ShrinkOffer,
         tempSkillA, tempSkillB, isClickSkill)

namespace {

/// An offer is large at first, so that nobody misses it in the fight, and then waits out of the way.
constexpr float offerScale = 1, waitingOfferScale = 0.68f, offerSeconds = 4, shrinkingSeconds = 0.4f;
/// Below the notices.
constexpr float offerHeight = -78;

std::string BuffCell(int skillID, std::string_view column) {
    return TheTables().mAramSkillTable.GetValue(skillID, column, "");
}

void ShowOfferedBuff(int skillID, Button& button, Sprite& icon, Label& name, Label& tip) {
    name.setKey(BuffCell(skillID, "SkillName"));
    tip.setKey(BuffCell(skillID, "SkillTip"));
    icon.setSprite(BuffCell(skillID, "SkillIcon"));
    // The button holds a normal sprite of its own, so it gets the one just set on the icon.
    button.setNormalSprite(icon.sprite());
}

Ref<FightingBehavior::ARAM> LaneRules() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return battle ? battle->ARAMInstance : nullptr;
}

} // namespace

void HUDAramUI::whenCreated() {
    skillButtonA->onClick += {this, [this] { Choose(tempSkillA, *skillSpriteA); }};
    skillButtonB->onClick += {this, [this] { Choose(tempSkillB, *skillSpriteB); }};
}

void HUDAramUI::ShowSkill(int skillA, int skillB) {
    // A choice made less than a second ago may still have its closing pending, which would hide
    // the new offer.
    cancelCall("CloseNow");
    isClickSkill = false;
    ShowOfferedBuff(tempSkillA = skillA, *skillButtonA, *skillSpriteA, *skillNameA, *skillinfoA);
    ShowOfferedBuff(tempSkillB = skillB, *skillButtonB, *skillSpriteB, *skillNameB, *skillinfoB);
    SetPos();
    ScaleOffer(offerScale, 0);
    FadeInTheWay(false);
    GameSoundManager::Instance()->PlaySoundUI("UI_ItemRewardDialogOpen");
    callAfter("ShrinkOffer", offerSeconds);
}

void HUDAramUI::ShrinkOffer() {
    ScaleOffer(waitingOfferScale, shrinkingSeconds);
    FadeInTheWay(true);
}

void HUDAramUI::FadeInTheWay(bool yes) {
    for (const Ref<Button>& card : {skillButtonA, skillButtonB}) {
        card->object().get<HUDSeeThrough>()->setEnabled(yes);
        // Set in both directions, so that a card does not keep the alpha it had before the switch.
        card->object().get<Panel>()->setAlpha(1);
    }
}

void HUDAramUI::ScaleOffer(float scale, float seconds) {
    // The upper left corner of the cards stays where it is, clear of the portraits.
    const Vec2 half = UIAutoResize::ScreenCenter();
    // A point p of the cards appears at position + scale * p, so adding corner * (1 - scale) keeps
    // this one in place. With half at (640, 360) the corner is (-460, 236), and at a scale of 0.68
    // the position becomes (-147.2, -2.48).
    const Vec3 corner{180 - half.x, half.y - 124, 0};
    tweenTo<PositionTween>(*selectSkillUI, Vec3{0, offerHeight, 0} + corner * (1 - scale), seconds);
    tweenTo<ScaleTween>(*selectSkillUI, Vec3::one * scale, seconds);
}

void HUDAramUI::SetPos() {
    const Vec2 half = UIAutoResize::ScreenCenter();
    skillButtonA->object().setLocalPosition({223 - half.x, half.y - 178, 0});
    skillButtonB->object().setLocalPosition({223 - half.x, half.y - 294, 0});
}

void HUDAramUI::Choose(int skillID, Sprite& icon) {
    // The cards stay up for another second after a tap, and further taps in that time must not
    // give a second buff.
    if (std::exchange(isClickSkill, true)) return;
    CloseUI();
    // Without a battle or its lane rules no buff is given, but the icon and the effect still
    // appear.
    if (const auto rules = LaneRules())
        rules->AddAramBuff(skillID, TheTables().mAramSkillTable.GetValue(skillID, "Target", 0));
    AddSkillToGrid(CampType::PcCamp, skillID);
    SkillUpParticle(&icon.object());
}

void HUDAramUI::CloseNow() {
    // The rules count the choice as open until the cards are hidden, not just until the tap.
    if (const auto rules = LaneRules()) rules->isChooseingBuff = false;
    selectSkillUI->setActive(false);
}

void HUDAramUI::SkillUpParticle(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> effect = instantiate(ReadAssetFile::Load<SceneObject>("UILocal/SFX/sfx_skill_up"), parent);
    GameSoundManager::Instance()->PlaySoundUI("UI_HeroData_Skillup");
    if (!effect) return;
    // Relies on the effect having at least one child.
    effect->children().front()->setLocalPosition({0, -10, 0});
    effect->destroy(1);
}

void HUDAramUI::AddSkillToGrid(CampType team, int skillID) {
    if (team != CampType::PcCamp && team != CampType::EnemyCamp) return;
    GridLayout& row = team == CampType::PcCamp ? *pcSkillGrid : *enemySkillGrid;
    const Ref<SceneObject> icon = instantiate(iconPrefab, &row.object());
    // The copy starts switched off like its template, and is switched on before the row is
    // arranged.
    icon->setActive(true);
    icon->get<Sprite>()->setSprite(BuffCell(skillID, "SkillIcon"));
    row.arrange();
}

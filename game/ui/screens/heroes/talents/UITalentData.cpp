#include "game/ui/screens/heroes/talents/UITalentData.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/screens/heroes/talents/UIHeroDataTalent.h"

DESCRIBE(UITalentData::Side, talentTipBtn, checkBtn, talentSprite, frame, light, marker, learnSFX)
DESCRIBE(UITalentData, title, titileSprite, background, Left, Right, ("private"), bDemo)

namespace {

void LightTalent(const UITalentData::Side& side, bool isLit) {
    side.talentSprite->setShader(isLit ? Widget::plainShader : Widget::grayShader);
    side.frame->setSprite(isLit ? "ID_UI_p55" : "ID_UI_p55_A");
    side.light->setSprite(isLit ? "ID_UI_p440" : "ID_UI_p440_a");
}

} // namespace

void UITalentData::Init(const Ref<UIHeroDataTalent>& page, int slot, const Ref<Atlas>& atlas,
                        std::string_view leftSprite, std::string_view rightSprite, bool demo) {
    bDemo = demo;
    for (const int value : {1, 2}) {
        const Side& side = SideOf(value);
        side.talentSprite->setAtlas(atlas);
        side.talentSprite->setSprite(value == 1 ? leftSprite : rightSprite);
        side.checkBtn->onClick.set({page, [page, slot, value] { page->ShowCheckDialog(slot, value); }});
        side.talentTipBtn->onPress.set({page, [page, slot, value] { page->ShowTip(slot, value); }});
        side.talentTipBtn->onRelease.set({page, &UIHeroDataTalent::HideTip});
    }
}

void UITalentData::ShowOpen(bool isOpen) {
    title->setColor(isOpen ? Color{1, 1, 0.5f} : Color::white);
    titileSprite->setSprite(isOpen ? "ID_UI_p253" : "ID_UI_p253_2");
    background->setSprite(isOpen ? "ID_frame_03" : "ID_frame_03_a");
}

void UITalentData::SetEmpty() {
    ShowOpen(false);
    for (const Ref<Side>& side : {Left, Right}) {
        LightTalent(*side, false);
        side->marker->object().setActive(false);
        side->checkBtn->object().setActive(false);
    }
}

void UITalentData::Set(int value) {
    if (value < 0 || value > 2) return;
    ShowOpen(true);
    for (const int own : {1, 2}) {
        const Side& side = SideOf(own);
        LightTalent(side, value == own);
        side.marker->object().setActive(!bDemo && value == 0);
        side.checkBtn->object().setActive(!bDemo && value != own);
        side.checkBtn->object().getBelow<Label>()->setKey(value == 0 ? "UI330002" : "UI330003");
    }
}

void UITalentData::ShowSFX(int value) {
    if (value != 1 && value != 2) return;
    SideOf(value).learnSFX->setActive(false);
    SideOf(value).learnSFX->setActive(true);
}

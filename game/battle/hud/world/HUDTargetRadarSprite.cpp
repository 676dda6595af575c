#include "game/battle/hud/world/HUDTargetRadarSprite.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/world/FreeArea.h"
#include "game/ui/framework/screen/UIAutoResize.h"

DESCRIBE(HUDTargetRadarSprite, _SpriteName, _ChestSpriteName, _BackgroundColor, ("optional"), _RadarSprite,
         _ChestSprite, _ChestSprite_Parent, _ChestLabel_Parent, _ChestLabel, _ChestLabelBackground, _GemFlash,
         ("private"), statu, _texSize)

namespace {

constexpr float targetArrowScale = 1.35f, targetArrowMargin = 0.6f, chestLabelPadding = 165, chestLabelLines = 2.5f;
constexpr Vec2 smallArrowSize{32, 32};
/// In a narrow gap between two controls it would look like one of them.
constexpr float arrowClearance = 16;

} // namespace

void HUDTargetRadarSprite::whenCreated() {
    if (_RadarSprite) {
        _RadarSprite->takeImageSize();
        object().setLocalScale(object().localScale() * targetArrowScale);
        _texSize = _RadarSprite->height() * object().localScale().y * targetArrowMargin;
    } else if (!_ChestSprite.empty()) {
        _texSize = _ChestSprite[0]->height() / 2;
    }
    SetLabel("UI20342");
}

void HUDTargetRadarSprite::SetLabel(std::string_view key) {
    if (!_ChestLabel) return;
    if (const std::string text = Translations::text(key); !text.empty()) _ChestLabel->setText(text);
    _ChestLabelBackground->setSize({_ChestLabel->width() + chestLabelPadding, _ChestLabel->height() * chestLabelLines});
}

void HUDTargetRadarSprite::SwitchSprite(RadarColor rc) {
    const int kind = static_cast<int>(rc);
    if (_RadarSprite && _SpriteName.hasIndex(kind)) {
        _RadarSprite->setSprite(_SpriteName[kind]);
        if (rc != RadarColor::Radar_RED) _RadarSprite->setSize(smallArrowSize);
    } else if (!_ChestSprite.empty() && _ChestSpriteName.hasIndex(kind)) {
        _ChestSprite[0]->setColor(_BackgroundColor[rc == RadarColor::Radar_YELLOW ? 1 : 0]);
        _ChestSprite[1]->setSprite(_ChestSpriteName[kind]);
    }
}

void HUDTargetRadarSprite::ShowSprite(bool shown) {
    if (!shown) object().setLocalPosition(HUDGameUI::OutScreenPos);
    _EnableSprites(shown);
    ShowLabel(shown);
    setEnabled(shown);
    if (_GemFlash) _GemFlash->setActive(shown);
}

void HUDTargetRadarSprite::_EnableSprites(bool yes) {
    if (yes) {
        SwitchLabel(false);
        statu = RadarStatu::Sprite;
        if (_ChestSprite_Parent) _ChestSprite_Parent->setActive(true);
    }
    if (_RadarSprite) _RadarSprite->setEnabled(yes);
    for (const Ref<Sprite>& sprite : _ChestSprite) sprite->setEnabled(yes);
}

void HUDTargetRadarSprite::ShowLabel(bool show) {
    if (statu == RadarStatu::Sprite || !_ChestLabel_Parent) return;
    statu = show ? RadarStatu::Label : RadarStatu::Off;
    _ChestLabel_Parent->setActive(show);
}

void HUDTargetRadarSprite::SwitchLabel(bool toLabel) {
    const RadarStatu wanted = toLabel ? RadarStatu::Label : RadarStatu::Sprite;
    if (statu == RadarStatu::Off || statu == wanted || !_ChestSprite_Parent || !_ChestLabel_Parent) return;
    statu = wanted;
    _ChestSprite_Parent->setActive(!toLabel);
    _ChestLabel_Parent->setActive(toLabel);
}

void HUDTargetRadarSprite::UpdatePosition(Vec2 pos, Vec2 vector) {
    if (!_ChestSprite.empty()) {
        if (vector == Vec2()) return;
        _ChestSprite[0]->object().parent()->setLocalRotation(HUDAccess::TurnOfTop(vector));
    }
    // The window may have been resized, so the screen is measured each time.
    const Vec2 center = UIAutoResize::ScreenCenter();
    const float reachX = std::max(center.x - _texSize, 0.f), reachY = std::max(center.y - _texSize, 0.f);
    const Vec2 onScreen{std::clamp(pos.x, -reachX, reachX), std::clamp(pos.y, -reachY, reachY)};
    if (statu != RadarStatu::Label)
        return object().setLocalPosition(
            withZ(FreeArea::SlideAlongEdge(onScreen, {_texSize, _texSize}, arrowClearance)));

    // A label that was moved would name something else, so it waits until its place is free. The object stays on the
    // chest all the same, for the button that opens it.
    object().setLocalPosition(withZ(onScreen));
    const Vec2 words = onScreen + _ChestLabel_Parent->localPosition().xy();
    _ChestLabel_Parent->setActive(FreeArea::Contains(words, _ChestLabel->size() / 2));
}

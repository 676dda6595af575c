#include "game/battle/hud/qte/HUDQTE.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/controls/Joystick.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "game/battle/hud/controls/HUDKeyHint.h"
#include "game/battle/hud/qte/HUDQTEEvent.h"
#include "game/battle/session/PauseController.h"
#include "game/ui/framework/screen/UIAutoResize.h"

DESCRIBE_ENUM(HUDQTE::QTE_Type, SinglePress, MutiPress, Slash, Count)
DESCRIBE(HUDQTE, Type, Delay, Duration, TouchWidth, TouchHeight, ScoreNeeded, SlashDirection, ("optional"),
         TouchHitPrefabs, scoreSprite, SlashObject, SlashEndObject, SlashSucceedTweenObject, SlashGuide, SlashHint,
         ("private"), SlashDelay, Pos2D, eventParent, phase, phaseEnd, score, getTouchThisFrame, slashSucceed,
         slashFail, isPushed, slashOrigin, slashEnd, endPosition)

namespace {

/// How far a swipe may stray on its way and at its end; and from where on it goes backward.
constexpr float strayDegrees = 20, endDegrees = 45, backwardDegrees = 90;
/// A push that is firm enough to stand in for one, and how far off two keys at once may point.
constexpr float firmPush = 0.6f, pushDegrees = 50;
/// In the world of the interface, whose screen is 2 high.
constexpr float slashEndReach = 0.1f;

} // namespace

bool HUDQTE::SetValue(const Ref<HUDQTEEvent>& manager) {
    eventParent = manager;
    if (!manager) {
        logError("HUDQTE Error: cannot find HUDQTEEvent!");
        setEnabled(false);
        object().setActive(false);
        return false;
    }
    UpdatePos(*manager);
    return true;
}

void HUDQTE::UpdatePos(const HUDQTEEvent& manager) { Pos2D = manager.worldPosToCameraPos(object().position()); }

bool HUDQTE::Succeed() const {
    if (EventPlaying() || Type == QTE_Type::Count) return false;
    return Type == QTE_Type::MutiPress ? score >= ScoreNeeded : score > 0;
}

void HUDQTE::DoOnce() {
    if (EventPlaying() || Type == QTE_Type::Count) return;
    score = 0;
    phase = Phase::delaying;
    phaseEnd = Clocks::scaled.now() + Delay;
    if (Type == QTE_Type::Slash) return BeginSlash();
    eventParent->CreateTouchHit(TouchHitPrefabs);
    if (scoreSprite) scoreSprite->setFill(0);
}

void HUDQTE::update() {
    if (!EventPlaying()) return;
    if (PauseController::Instance()->IsPauseGame()) {
        slashFail = true; // or the way from the pause's button to the dialog's would be a swipe
        return;
    }
    if (phase == Phase::delaying) UpdateDelay();
    if (phase != Phase::live) return;
    if (Clocks::scaled.hasReached(phaseEnd)) Finish();
    else if (Type == QTE_Type::Slash) UpdateSlash();
    else UpdatePress();
}

void HUDQTE::UpdateDelay() {
    if (!Clocks::scaled.hasReached(phaseEnd)) {
        // A single tap has to be timed: one that comes too early loses.
        if (Type == QTE_Type::SinglePress && PressCheck()) Stop();
        return;
    }
    phase = Phase::live;
    phaseEnd = Clocks::scaled.now() + Duration;
    if (Type == QTE_Type::Slash) GameSoundManager::Instance()->PlaySoundSE("Monster11_dead02_01");
}

void HUDQTE::Finish() {
    Stop();
    if (SlashHint) SlashHint->object().setActive(false);
    if (!SlashDelay) object().setActive(false);
}

// Taps

void HUDQTE::UpdatePress() {
    if (!PressCheck() && !KeyCheck()) return;
    ++score;
    if (scoreSprite) scoreSprite->setFill(static_cast<float>(score) / static_cast<float>(std::max(ScoreNeeded, 1)));
    if (Type == QTE_Type::SinglePress || score >= ScoreNeeded) Finish();
}

bool HUDQTE::PressCheck() {
    return std::ranges::any_of(Input::touches(), [this](const Touch& touch) {
        return touch.phase == Touch::Phase::began && Intersect(touch.position);
    });
}

bool HUDQTE::KeyCheck() {
    constexpr auto attack = DPad::PadButtonType::Attack;
    return (Input::wasPressed(DPad::KeyboardKeyOf(attack)) ||
            Input::wasPressed(HUDGamepadButton::ControllerButtonOf(attack))) &&
           Intersect(Pos2D);
}

bool HUDQTE::Intersect(Vec2 point) {
    eventParent->SetTouchHitPos(point);
    const Vec2 offset = (point - Pos2D) * UIAutoResize::UIScale();
    return std::abs(offset.x) <= TouchWidth / 2 && std::abs(offset.y) <= TouchHeight / 2;
}

// Swipes

void HUDQTE::BeginSlash() {
    if (SlashGuide)
        SlashGuide->setLocalEuler({0, 0, std::atan2(SlashDirection.y, SlashDirection.x) * degreesPerRadian});
    eventParent->SetSlashObject(SlashObject);
    eventParent->SetSlashSucceedTweenObject(SlashSucceedTweenObject);
    endPosition = eventParent->SetSlashEndObject(SlashEndObject);
    NameSlashKey();
    slashSucceed = false;
    isPushed = true;
    // Until a finger has come down, or rested, there is no start to measure a swipe from.
    slashFail = true;
    slashOrigin = slashEnd = {};
}

void HUDQTE::UpdateSlash() {
    const bool hasJudgement = SlashCheck();
    if (!hasJudgement && getTouchThisFrame) eventParent->MoveBackToOrig();
    if (!PushCheck() && !(hasJudgement && SlashCheckScore())) return;
    score = 1;
    Finish();
}

void HUDQTE::NameSlashKey() {
    if (!SlashHint) return;
    SlashHint->object().setActive(true);
    const bool isLevel = std::abs(SlashDirection.x) > std::abs(SlashDirection.y);
    const bool isForward = (isLevel ? SlashDirection.x : SlashDirection.y) > 0;
    SlashHint->keyboardText = isLevel ? isForward ? "D" : "A" : isForward ? "W" : "S";
    SlashHint->controllerText = isLevel ? isForward ? "→" : "←" : isForward ? "↑" : "↓";
}

bool HUDQTE::PushCheck() {
    const Vec3 push = withZ(Joystick::pushOfKeys().value_or(Vec2()));
    const bool isThatWay = push.length() > firmPush && angleDegrees(push, SlashDirection) <= pushDegrees;
    return !std::exchange(isPushed, isThatWay) && isThatWay;
}

bool HUDQTE::SlashCheck() {
    const Touch* touch =
        Input::touches().findIf([](const Touch& each) { return each.phase != Touch::Phase::cancelled; });
    getTouchThisFrame = touch != nullptr;
    if (!touch) return false;
    if (touch->phase == Touch::Phase::ended) {
        slashEnd = touch->position;
        return true;
    }
    const bool isMoving = touch->phase == Touch::Phase::moved;
    if (!isMoving) {
        slashOrigin = touch->position;
        slashFail = false;
    }

    const Vec3 swipe = withZ(touch->position - slashOrigin), direction = SlashDirection.normalized();
    const float degrees = swipe == Vec3() ? 0 : angleDegrees(swipe, direction);
    if (degrees > strayDegrees) slashFail = true;
    const bool goesBack = degrees > backwardDegrees;
    const Vec3 step = (goesBack ? -direction : direction) * (isMoving ? touch->delta.length() : 0);
    const Vec3 reached = eventParent->SetSlashObjectPos(step, goesBack);
    slashSucceed = SlashEndObject && distance(reached, endPosition) < slashEndReach;
    return slashSucceed;
}

bool HUDQTE::SlashCheckScore() {
    if (slashSucceed) return true;
    const Vec3 swipe = withZ(std::exchange(slashEnd, {}) - std::exchange(slashOrigin, {}));
    if (slashFail || swipe == Vec3() || swipe.lengthSquared() < UIAutoResize::sqrSmallStep()) return false;
    return angleDegrees(swipe, SlashDirection) <= endDegrees;
}

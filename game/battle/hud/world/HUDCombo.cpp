#include "game/battle/hud/world/HUDCombo.h"

#include "engine/widgets/WidgetTweens.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/session/PauseController.h"
#include "game/data/CommonData.h"
#include "game/foundation/text/MString.h"

DESCRIBE(HUDCombo, anchor, _pPanel, Count, _pComboNum1, _pComboNum10, _pComboNum100, _pComboNum1000, ("private"),
         Enable, tweenAlpha, ComboActionSoundName, _iComboValue, currentValue, _fWaitSeconds, _bStartHide,
         _bStartComboAction, breakAction, isComboActioning, resetComboAction)

namespace {

constexpr int fewestHits = 2, mostHits = 9999, comboThresholds[] = {100, 200, 300, 500};
constexpr float comboStaysSeconds = 0.3f, comboFadeSeconds = 1, celebrationSeconds = 2, celebrationScale = 1.2f;
constexpr float voiceDelaySeconds = 0.5f, voiceGapSeconds = 5;
constexpr std::string_view comboDigits[] = {"HUD_p10", "HUD_p19", "HUD_p18", "HUD_p17", "HUD_p16",
                                            "HUD_p15", "HUD_p14", "HUD_p13", "HUD_p12", "HUD_p11"};

List<std::string> VoicesAbove(int threshold) {
    return MExtensions::MString::ParseJsonToList(TheTables().GetSetting(concat("ComboSound", threshold)));
}

/// From 0 to 5 units.
float ComboShake() {
    constexpr double swing = 0.2, unitsPerSwing = 25;
    const double time = Clocks::scaled.now() * Random::shared().range(0.f, 1.f);
    return static_cast<float>(wrapped(Wrap::pingPong, time, swing) * unitsPerSwing);
}

} // namespace

int HUDCombo::ComboActionCount() { return comboThresholds[0]; }

void HUDCombo::whenCreated() {
    _pPanel->setAlpha(0);
    tweenAlpha = _pPanel->object().getOrAdd<AlphaTween>();
    tweenAlpha->stop();
}

void HUDCombo::ShowCombo() {
    _iComboValue = std::clamp(_iComboValue, 0, mostHits);
    if (_iComboValue < fewestHits) return;
    ChangeImages();
    tweenAlpha->stop();
    _fWaitSeconds = comboStaysSeconds;
    _bStartHide = _bStartComboAction = false;
    breakAction = true;
    _pPanel->setAlpha(1);
    object().setLocalScale(Vec3::one);
    object().setActive(true);
}

void HUDCombo::update() {
    if (!Enable) return;
    const Ref<PauseController> time = PauseController::Instance();
    if (time->IsPauseGame()) return;

    _fWaitSeconds -= Clocks::scaled.delta() * time->TimeFlowSpeed();
    if (_fWaitSeconds >= 0) {
        if (currentValue < _iComboValue) ++currentValue;
        ChangeImages();
    } else if (!std::exchange(_bStartHide, true)) {
        // From the present opacity, so that a counter that was never shown doesn't flash up.
        tweenTo<AlphaTween>(_pPanel->object(), 0, comboFadeSeconds)->ease = Ease::steepOut;
    } else if (_pPanel->alpha() == 0 && !_bStartComboAction) {
        EndCombo();
    }
}

void HUDCombo::ChangeImages() {
    // The count lags behind the hits, and the counter may come up before it has made a step.
    int rest = std::max(currentValue, fewestHits);
    for (Sprite* digit : {_pComboNum1.get(), _pComboNum10.get(), _pComboNum100.get(), _pComboNum1000.get()}) {
        digit->setEnabled(rest > 0 || digit == _pComboNum1.get());
        digit->setSprite(comboDigits[rest % 10]);
        rest /= 10;
    }
}

void HUDCombo::EndCombo() {
    if (currentValue > ComboActionCount()) {
        object().setLocalScale(object().localScale() * celebrationScale);
        run(SComboAction());
    }
    _iComboValue = currentValue = 0;
    _bStartComboAction = true;
}

// The celebration

Routine HUDCombo::SComboAction() {
    ComboAction(voiceDelaySeconds);
    GameSoundManager::Instance()->PlaySoundUI("Battle_Combo");
    const double endTime = PauseController::Instance()->CtrlTime() + celebrationSeconds;
    const Vec3 place = object().localPosition();
    breakAction = false;

    co_await nextFrame();
    while (!breakAction && PauseController::Instance()->CtrlTime() < endTime) {
        _pPanel->setAlpha(1);
        const float x = ComboShake(), y = ComboShake();
        object().setLocalPosition(place + Vec3{x, y, 0});
        co_await nextFrame();
    }
    EndCelebration();
}

void HUDCombo::EndCelebration() {
    if (!std::exchange(breakAction, false)) _pPanel->setAlpha(0);
    _bStartComboAction = false;
    object().setLocalScale(Vec3::one);
    anchor->apply();
}

void HUDCombo::PreloadComboSoundFile(PreloadSet& soundData) {
    for (const int threshold : comboThresholds)
        for (const std::string& voice : VoicesAbove(threshold)) soundData.Add("Sound/voice/" + voice);
}

void HUDCombo::InitComboActionSound() {
    ComboActionSoundName.clear();
    for (const int threshold : comboThresholds) ComboActionSoundName.add(VoicesAbove(threshold));
}

std::string HUDCombo::GetComboSoundFileName() {
    if (ComboActionSoundName.empty() || ComboActionSoundName[0].empty()) InitComboActionSound();
    for (int i = ComboActionSoundName.size() - 1; i >= 0; --i) {
        if (currentValue <= comboThresholds[i]) continue;
        const List<std::string>& voices = ComboActionSoundName[i];
        return voices.empty() ? std::string() : Random::shared().pick(voices);
    }
    return {};
}

void HUDCombo::ComboAction(float inDelay) {
    if (isComboActioning) return;
    const std::string voice = GetComboSoundFileName();
    if (voice.empty()) return;
    isComboActioning = true;
    GameSoundManager::Instance()->PlaySoundVoice(voice, inDelay);
    callAfter("resetComboAction", voiceGapSeconds);
}

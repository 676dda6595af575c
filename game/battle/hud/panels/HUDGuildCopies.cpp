#include "game/battle/hud/panels/HUDGuildCopies.h"

#include "engine/widgets/Widgets.h"
#include "game/audio/GameSoundManager.h"

DESCRIBE(HUDGuildCopies, roundLabel, echo)

void HUDGuildCopies::ShowRound(int round) {
    constexpr int spokenRounds = 10;
    object().setActive(true);
    stopRoutines();
    roundLabel->setText(concat(Translations::text("UI20355"), round + 1));
    echo->setText(roundLabel->text());
    if (round >= 0 && round < spokenRounds)
        GameSoundManager::Instance()->PlaySoundVoice(formatText("Voice_Count_Round{0:00}", round + 1));
    run(Announce());
}

Routine HUDGuildCopies::Announce() {
    constexpr float echoDistance = 1000, holdSeconds = 0.5f, fadeOutPerSecond = 2;
    for (float alpha = 0; alpha < 1; alpha += Clocks::scaled.delta()) {
        roundLabel->setAlpha(alpha);
        echo->object().setLocalPosition({std::pow(1 - alpha, 5.f) * echoDistance, 0, 0});
        co_await nextFrame();
    }
    roundLabel->setColor(Color::white);
    echo->object().setLocalPosition({});
    co_await seconds(holdSeconds);
    for (float alpha = 1; alpha > 0; alpha -= fadeOutPerSecond * Clocks::scaled.delta()) {
        roundLabel->setAlpha(alpha);
        co_await nextFrame();
    }
    object().setActive(false);
}

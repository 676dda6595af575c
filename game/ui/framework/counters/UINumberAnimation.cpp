#include "game/ui/framework/counters/UINumberAnimation.h"

#include "engine/widgets/text/Label.h"

DESCRIBE(UINumberAnimation, ("private"), m_StartNumber, m_EndNumber, m_Duration, m_fTimeStamp, m_fnOnFinish)

void UINumberAnimation::Play(int start, int end, float durationSeconds, Action onFinish) {
    m_StartNumber = start;
    m_EndNumber = end;
    m_Duration = durationSeconds;
    m_fTimeStamp = 0;
    m_fnOnFinish = std::move(onFinish);
    if (durationSeconds <= 0) Finish();
}

void UINumberAnimation::Skip(int end) {
    m_EndNumber = end;
    m_fnOnFinish = {};
    Finish();
}

void UINumberAnimation::update() {
    if (m_Duration <= 0) return;
    if (m_fTimeStamp >= m_Duration) return Finish();
    m_fTimeStamp += Clocks::scaled.delta();
    const double way = static_cast<double>(m_EndNumber) - m_StartNumber;
    Show(m_StartNumber + truncateToInt64(std::min(m_fTimeStamp, m_Duration) * way / m_Duration));
}

void UINumberAnimation::Finish() {
    m_Duration = 0;
    Show(m_EndNumber);
    std::exchange(m_fnOnFinish, {}).callIfSet();
}

void UINumberAnimation::Show(std::int64_t number) {
    if (const Ref<Label> label = object().get<Label>()) label->setText(concat(number));
}

#include "game/ui/framework/counters/CValueTimer.h"

DESCRIBE(CValueTimer, ("private"), m_listTimer)

template<class T> T CValueTimer::CTimerOf<T>::Counted() const {
    if (m_fTimer >= m_fSeconds) return m_Value;
    const double counted = static_cast<double>(m_fTimer) * m_Value / m_fSeconds;
    if constexpr (std::integral<T>) return truncateToInt(counted);
    else return static_cast<T>(counted);
}

template<class T> void CValueTimer::CTimerOf<T>::Update(float seconds) {
    if (!m_bActive) return;
    m_fTimer += seconds;
    if (m_fSeconds <= 0) return End(true);
    const T value = m_UsedValue + Counted();
    if (value != m_OldValue) {
        m_OldValue = value;
        m_fnTimer.callIfSet(value);
    } else if (m_fTimer >= m_fSeconds) {
        m_bActive = false;
        m_fnFinished.callIfSet();
    }
}

template<class T> void CValueTimer::CTimerOf<T>::End(bool finished) {
    m_bActive = false;
    m_fnTimer.callIfSet(m_UsedValue + m_Value);
    if (finished) m_fnFinished.callIfSet();
}

template<class T> void CValueTimer::CTimerOf<T>::Continue(T add) {
    if ((add < 0 && m_Value > 0) || (add > 0 && m_Value < 0)) {
        End(false);
        m_Value = add;
        m_UsedValue = m_OldValue = 0;
    } else {
        const T counted = Counted();
        m_UsedValue += counted;
        m_Value += add - counted;
    }
    m_fTimer = 0;
    m_bActive = true;
}

template class CValueTimer::CTimerOf<int>;
template class CValueTimer::CTimerOf<float>;

Ref<CValueTimer::CTimerInt> CValueTimer::AddTimerInt(int value, float seconds, Callback<void(int)> onChange,
                                                     Action finished) {
    return m_listTimer.add(make<CTimerInt>(value, seconds, std::move(onChange), std::move(finished))).as<CTimerInt>();
}

Ref<CValueTimer::CTimerFloat> CValueTimer::AddTimerFloat(float value, float seconds, Callback<void(float)> onChange,
                                                         Action finished) {
    return m_listTimer.add(make<CTimerFloat>(value, seconds, std::move(onChange), std::move(finished)))
        .as<CTimerFloat>();
}

template<class Timer> Ref<Timer> CValueTimer::PlayAlone(Ref<Timer> timer) {
    m_listTimer = {timer};
    Play();
    return timer;
}

Ref<CValueTimer::CTimerInt> CValueTimer::PlayTimerInt(int value, float seconds, Callback<void(int)> onChange,
                                                      Action finished) {
    return PlayAlone(AddTimerInt(value, seconds, std::move(onChange), std::move(finished)));
}

Ref<CValueTimer::CTimerFloat> CValueTimer::PlayTimerFloat(float value, float seconds, Callback<void(float)> onChange,
                                                          Action finished) {
    return PlayAlone(AddTimerFloat(value, seconds, std::move(onChange), std::move(finished)));
}

void CValueTimer::Play() {
    for (const Ref<CTimer>& timer : m_listTimer) timer->SetActive(true);
}

void CValueTimer::update() {
    if (!m_listTimer.findIf([](const Ref<CTimer>& timer) { return timer->Active(); })) return;
    for (const Ref<CTimer>& timer : List(m_listTimer))
        if (m_listTimer.contains(timer)) timer->Update(Clocks::scaled.delta());
}

#pragma once
#include "game/foundation/Engine.h"

/// Counts from 0 to a value over some game time, and hands out the values on the way. The actions may change the list.
class CValueTimer : public Component {
public:
    class CTimer : public Object {
    public:
        bool Active() const { return m_bActive; }
        void SetActive(bool active) { m_bActive = active; }

        virtual void Update(float seconds) = 0;
        /// Stops and reports the target; with `finished` the finish action runs too.
        virtual void End(bool finished) = 0;

    protected:
        CTimer(float seconds, Action onFinished) : m_fSeconds(seconds), m_fnFinished(std::move(onFinished)) {}

        float m_fSeconds;
        float m_fTimer = 0;
        Action m_fnFinished;
        bool m_bActive = false;
    };

    /// It reports its target in one frame, and finishes in a later one.
    template<class T> class CTimerOf final : public CTimer {
    public:
        CTimerOf(T value, float seconds, Callback<void(T)> onChange, Action onFinished)
            : CTimer(seconds, std::move(onFinished)), m_Value(value), m_fnTimer(std::move(onChange)) {}

        void Update(float seconds) override;
        void End(bool finished) override;
        /// Counts the rest and `add` over the whole duration. Against the direction, it ends and starts again from 0.
        void Continue(T add);

    private:
        /// What this run has handed out.
        T Counted() const;

        T m_UsedValue = 0; ///< handed out before this run
        T m_Value;
        Callback<void(T)> m_fnTimer;
        T m_OldValue = 0;
    };
    using CTimerInt = CTimerOf<int>;
    using CTimerFloat = CTimerOf<float>;

    /// These wait for `Play`.
    Ref<CTimerInt> AddTimerInt(int value, float seconds, Callback<void(int)> onChange, Action finished = {});
    Ref<CTimerFloat> AddTimerFloat(float value, float seconds, Callback<void(float)> onChange, Action finished = {});
    void Play();
    /// No action runs.
    void Clear() { m_listTimer.clear(); }

    /// These take the place of all timers.
    Ref<CTimerInt> PlayTimerInt(int value, float seconds, Callback<void(int)> onChange, Action finished = {});
    Ref<CTimerFloat> PlayTimerFloat(float value, float seconds, Callback<void(float)> onChange, Action finished = {});

private:
    static const Type description;

    void update() override;
    template<class Timer> Ref<Timer> PlayAlone(Ref<Timer> timer);

    List<Ref<CTimer>> m_listTimer;
};

extern template class CValueTimer::CTimerOf<int>;
extern template class CValueTimer::CTimerOf<float>;

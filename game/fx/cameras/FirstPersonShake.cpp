#include "game/fx/cameras/FirstPersonShake.h"

#include "engine/core/Sorting.h"

DESCRIBE(FirstPersonShake, ("private"), offset, m_routine, m_glide, m_chance)

void FirstPersonShake::ShakeEvent(ShakeMode mode, Vec3 direction, float durationSeconds, float distance,
                                  float fadeOutSeconds, float fadeInSeconds, float secondsPerTarget,
                                  std::string_view curve) {
    Curve points = MExtensions::MString::ParseShakeCurve(curve);
    sortStably(points, [](const auto& a, const auto& b) { return a.key < b.key; });
    m_routine.stop();
    m_routine = run(Play({mode, direction, durationSeconds, distance, fadeOutSeconds, fadeInSeconds, secondsPerTarget,
                          std::move(points)}));
}

void FirstPersonShake::ShakeReset() {
    offset = {};
    m_glide = {};
}

// The frame in which it was asked for counts as a part of the shake.
Routine FirstPersonShake::Play(Request request) {
    const double start = time() - deltaTime();
    for (int frame = 1; time() < start + request.durationSeconds; ++frame) {
        const float intensity = request.IntensityAt(time() - start);
        switch (request.mode) {
        case ShakeMode::ResetEveryFrame:
            if (frame % 3 == 0) ShakeReset();
            ShakeOffset(request, intensity);
            break;
        case ShakeMode::ResetAtEachShake:
            if (ShakeOffset(request, intensity)) ShakeReset();
            break;
        case ShakeMode::NeverReset:
            ShakeOffset(request, intensity);
            m_glide.isHeld = false;
            break;
        }
        co_await nextFrame();
    }
    ShakeReset();
}

float FirstPersonShake::Request::IntensityAt(float seconds) const {
    float intensity = distance * GetCurveIntensity(seconds, curve);
    if (fadeInSeconds > 0) intensity *= clamp01(seconds / fadeInSeconds);
    if (fadeOutSeconds > 0) intensity *= clamp01((durationSeconds - seconds) / fadeOutSeconds);
    return intensity;
}

bool FirstPersonShake::ShakeOffset(const Request& request, float intensity) {
    if (request.secondsPerTarget > 0 && !m_glide.isHeld &&
        (!m_glide.nextTargetTime || *m_glide.nextTargetTime < time())) {
        const double start = time() - deltaTime();
        m_glide = {.from = m_glide.to,
                   .to = GetRandomShakeDirection(request.direction, intensity),
                   .startTime = start,
                   .nextTargetTime = start + request.secondsPerTarget,
                   .seconds = std::max(request.secondsPerTarget, deltaTime()),
                   .isHeld = true};
    } else if (request.secondsPerTarget == 0) {
        m_glide.to = GetRandomShakeDirection(request.direction, intensity);
    }
    const float progress = m_glide.nextTargetTime ? (time() - m_glide.startTime) / m_glide.seconds : 1;
    offset = object().rotation() * mix(m_glide.from, m_glide.to, progress);
    return progress >= 1;
}

Vec3 FirstPersonShake::GetRandomShakeDirection(Vec3 direction, float intensity) {
    const Vec3 drawn{m_chance.range(-direction.x, direction.x), direction.y, m_chance.range(-direction.z, direction.z)};
    return drawn.normalized() * intensity;
}

float FirstPersonShake::GetCurveIntensity(float timePass, const Curve& curve) {
    for (int i = 1; i < curve.size(); ++i)
        if (curve[i].key >= timePass)
            return CalcCurveIntensity(curve[i - 1].key, curve[i].key, curve[i - 1].value, curve[i].value, timePass);
    return 1;
}

float FirstPersonShake::CalcCurveIntensity(float startTime, float endTime, float startValue, float endValue,
                                           float atTime) {
    if (startTime == endTime) return endValue;
    return startValue + (endValue - startValue) * std::sin((atTime - startTime) / (endTime - startTime) * pi / 2);
}

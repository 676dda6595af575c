#pragma once
#include "game/foundation/text/MString.h"
#include "game/fx/cameras/RealTime.h"

/// The camera's random shake, on real time. It only works out `offset`; `SmoothFollow` adds that to its place.
///
/// The offset glides from one random target to the next. Its length is the shake's distance times its fades times its
/// curve.
class FirstPersonShake : public RealTime {
public:
    enum class ShakeMode {
        ResetEveryFrame,  ///< starts again from rest on every third frame
        ResetAtEachShake, ///< jumps back to rest whenever it has reached a target
        NeverReset,
    };
    using Curve = List<MExtensions::MString::CurvePoint>;

    /// Replaces a shake that runs. `direction` is in the camera's axes: x and z are the limits of chance, and y counts
    /// as it is. `secondsPerTarget` may be 0, for a new one in every frame. The curve is written "(0,0)(0.5,1)": pairs
    /// of seconds and factors.
    void ShakeEvent(ShakeMode mode, Vec3 direction, float durationSeconds, float distance, float fadeOutSeconds,
                    float fadeInSeconds, float secondsPerTarget, std::string_view curve);
    void ShakeReset();
    bool shaking() const { return !m_routine.isDone(); }

    /// The curve is sorted by time. It gives 1 after its end, and when it has fewer than two points.
    static float GetCurveIntensity(float timePass, const Curve& curve);
    /// Between two points the curve eases out along a quarter of a sine wave.
    static float CalcCurveIntensity(float startTime, float endTime, float startValue, float endValue, float atTime);

    /// In the world's axes.
    Vec3 offset;

private:
    struct Request {
        ShakeMode mode;
        Vec3 direction;
        float durationSeconds, distance, fadeOutSeconds, fadeInSeconds, secondsPerTarget;
        Curve curve;

        float IntensityAt(float seconds) const;
    };
    /// The way from one target to the next, in the camera's axes.
    struct Glide {
        Vec3 from, to;
        double startTime = 0;
        /// When the next target may be chosen; nothing while targets aren't timed.
        std::optional<double> nextTargetTime;
        float seconds = 0;
        /// The target must not be replaced yet.
        bool isHeld = false;
    };
    static const Type description;

    Routine Play(Request request);
    /// True when the target has been reached.
    bool ShakeOffset(const Request& request, float intensity);
    Vec3 GetRandomShakeDirection(Vec3 direction, float intensity);

    Routine m_routine;
    Glide m_glide;
    Random m_chance;
};

#pragma once
#include "engine/core/Core.h"

namespace engine {

/// What a phone offers and a desktop doesn't.
enum class PhoneService { signIn, sharing, permission, push, rewardVideo, expansionFiles, storeQuery, purchase };

/// How a request to such a service ends.
enum class ServiceOutcome {
    success,
    refusal, ///< the player cancelled or denied it
    failure,
    silence, ///< it never answered
};

/// Answers in place of a phone's services, as it is told to: by tests, or by the scripted player's `device` step.
class StandIns {
public:
    /// A service that stays silent is given up after this much real time.
    static constexpr float patienceSeconds = 30;

    /// Until then every service succeeds.
    static void setOutcome(PhoneService service, ServiceOutcome outcome);
    /// Makes it answer late, after this much real time.
    static void setDelay(PhoneService service, float seconds);
    /// The answer comes exactly once, in a later frame, also when its owner has been destroyed.
    static void request(PhoneService service, Callback<void(ServiceOutcome)> answer);
    /// Stands for an id or a token that a service hands out.
    static std::string newToken();
};

} // namespace engine

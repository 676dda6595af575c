/*
 * Queues an answer for every request and gives it in the input phase of a later frame, once its
 * real time has come. The outcome and the delay are fixed when the request is made, so later
 * changes to the settings touch only new requests. Shutdown drops what is still owed.
 */
#include "engine/device/StandIns.h"

#include "engine/scene/FrameLoop.h"

#include <random>

namespace engine {

DESCRIBE_ENUM(PhoneService, signIn, sharing, permission, push, rewardVideo, expansionFiles, storeQuery, purchase)
DESCRIBE_ENUM(ServiceOutcome, success, refusal, failure, silence)

namespace {

struct OwedAnswer {
    double dueAt;
    ServiceOutcome outcome;
    Callback<void(ServiceOutcome)> answer;
};

Dictionary<PhoneService, ServiceOutcome> chosenOutcomes;
Dictionary<PhoneService, float> chosenDelays;
List<OwedAnswer> owedAnswers;

const FrameHook giveAnswers(FramePhase::input, [] {
    // The list is emptied before any answer runs. An answer may therefore make new requests, which
    // land in the new list and wait for the next frame, as do those that aren't due yet.
    for (const OwedAnswer& owed : std::exchange(owedAnswers, {})) {
        if (Clocks::real() < owed.dueAt) owedAnswers.add(owed);
        else guarded("The answer of a device service", [&] { owed.answer.callIfSet(owed.outcome); });
    }
});

const FrameHook dropAnswers(FramePhase::shutdown, [] { owedAnswers.clear(); });

} // namespace

void StandIns::setOutcome(PhoneService service, ServiceOutcome outcome) { chosenOutcomes[service] = outcome; }

void StandIns::setDelay(PhoneService service, float seconds) { chosenDelays[service] = seconds; }

void StandIns::request(PhoneService service, Callback<void(ServiceOutcome)> answer) {
    const ServiceOutcome outcome = chosenOutcomes.valueOr(service, ServiceOutcome::success);
    // Silence ignores a chosen delay: its answer comes after `patienceSeconds`, with `silence` as
    // the outcome.
    const float delaySeconds = outcome == ServiceOutcome::silence ? patienceSeconds : chosenDelays.valueOr(service);
    owedAnswers.add({Clocks::real() + delaySeconds, outcome, std::move(answer)});
}

std::string StandIns::newToken() {
    std::random_device source;
    // Four draws of 32 bits give 32 hexadecimal digits.
    return formatText("{0:x8}{1:x8}{2:x8}{3:x8}", source(), source(), source(), source());
}

} // namespace engine

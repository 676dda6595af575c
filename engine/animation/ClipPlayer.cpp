/*
 * Moves the playing clips of each listed player on once a frame and blends them into a pose.
 * Starting a clip binds its tracks to blender slots and puts its state in the playing list. A step
 * advances all playing states first, writes one pose from them, and only then raises events and
 * retires clips that are over, so handlers see the new pose. Handlers may stop, start or move
 * clips, which is why a step walks a copy of the playing list and compares run counters.
 */
#include "engine/animation/ClipPlayer.h"

namespace engine {

DESCRIBE(ClipPlayer, clips, defaultClip, playsAutomatically, clock, ("play", overload<>(&Self::play)),
         ("stop", overload<>(&Self::stop)), ("private"), stateList, playing, blender, adoptedClips, listed)

namespace {

List<Ref<ClipPlayer>> runningPlayers;

const FrameHook forgetPlayers(FramePhase::shutdown, [] { runningPlayers.clear(); });

} // namespace

const FrameHook ClipPlayer::stepHook(FramePhase::animation, stepAll);

Ref<ClipState> ClipPlayer::addClip(const Ref<AnimationClip>& clip, std::string_view name) {
    // The name is copied before the old state goes, as the view may point into that state's own
    // name.
    const Ref<ClipState> added = make<ClipState>(std::string(name), clip);
    stop(name);
    stateList.remove(state(name));
    return stateList.add(added);
}

Ref<ClipState> ClipPlayer::state(std::string_view name) {
    const Ref<ClipState>* found = states().findIf([name](const Ref<ClipState>& each) { return each->name == name; });
    return found ? *found : nullptr;
}

Ref<ClipState> ClipPlayer::defaultState() {
    return defaultClip.empty() && !states().empty() ? states().front() : state(defaultClip);
}

const List<Ref<ClipState>>& ClipPlayer::states() {
    // States are made on first need. The counter also passes empty entries, and an entry changed
    // after it was counted keeps its old state.
    for (; adoptedClips < clips.size(); ++adoptedClips)
        if (const Ref<AnimationClip>& clip = clips[adoptedClips]) stateList.add(make<ClipState>(clip->name, clip));
    return stateList;
}

Ref<ClipState> ClipPlayer::play(std::string_view name, Replacing replacing) { return crossFade(name, 0, replacing); }

Ref<ClipState> ClipPlayer::play() {
    const Ref<ClipState> chosen = defaultState();
    // Without a default state the name still goes on, so that `begin` logs it.
    return play(chosen ? chosen->name : defaultClip);
}

Ref<ClipState> ClipPlayer::crossFade(std::string_view name, float fadeSeconds, Replacing replacing) {
    // Asked before `begin`, which puts the state in the list.
    const bool wasPlaying = isPlaying(name);
    const Ref<ClipState> chosen = begin(name);
    if (!chosen) return nullptr;
    if (!wasPlaying && fadeSeconds > 0) {
        // What the new clip alone moves starts from the pose of this moment: at weight 0.25, the
        // other 0.75 comes from the filler.
        blender.fillFromRest();
        blender.fillFromCurrent(chosen->binding);
    }
    chosen->fadeTo(1, fadeSeconds);
    // Backward, because removing an entry shifts those after it.
    for (int i = playing.size() - 1; i >= 0; --i) {
        ClipState& other = *playing[i];
        if (&other == chosen || (replacing == Replacing::sameLayer && other.layer != chosen->layer)) continue;
        if (fadeSeconds > 0) other.fadeTo(0, fadeSeconds);
        else playing.removeAt(i)->halt();
    }
    return chosen;
}

Ref<ClipState> ClipPlayer::blend(std::string_view name, float weight, float fadeSeconds) {
    const Ref<ClipState> chosen = begin(name);
    if (!chosen) return nullptr;
    blender.fillFromRest();
    chosen->fadeTo(std::max(weight, 0.f), fadeSeconds);
    return chosen;
}

Ref<ClipState> ClipPlayer::begin(std::string_view name) {
    const Ref<ClipState> chosen = state(name);
    if (!chosen) {
        if (!isDestroyed()) logErrorOnce(object().path(), " has no clip \"", name, "\".");
        return nullptr;
    }
    blender.bind(chosen->binding, *chosen->clip, object());
    if (!chosen->playing) playing.add(chosen);
    chosen->begin();
    return chosen;
}

void ClipPlayer::stop(std::string_view name) {
    if (const Ref<ClipState> stopped = state(name)) {
        playing.remove(stopped);
        stopped->halt();
    }
}

void ClipPlayer::stop() {
    while (!playing.empty()) playing.removeLast()->halt();
}

bool ClipPlayer::isPlaying(std::string_view name) const {
    return playing.findIf([name](const Ref<ClipState>& each) { return each->name == name; });
}

void ClipPlayer::sample() {
    // A stable insertion sort, highest layer first: the blender needs the clips of a layer
    // together, after all layers that cover them.
    for (int i = 1; i < playing.size(); ++i)
        for (int j = i; j > 0 && playing[j]->layer > playing[j - 1]->layer; --j) std::swap(playing[j], playing[j - 1]);

    for (const Ref<ClipState>& each : playing) {
        const float time = static_cast<float>(wrapped(each->wrap, each->seconds, each->lengthSeconds()));
        // Weights of 1 and 1 become 0.5 each; 0.3 and 0.2 stay, and the missing 0.5 is left to
        // lower layers or the filler.
        const float weight = std::max(each->weight, 0.f) / std::max(weightOfLayer(each->layer), 1.f);
        blender.add(each->binding, *each->clip, time, weight, each->layer);
    }
    blender.write();
}

// A clip without tracks doesn't count, so one that only carries events never thins the others.
float ClipPlayer::weightOfLayer(int layer) const {
    float total = 0;
    for (const Ref<ClipState>& each : playing)
        if (each->layer == layer && !each->clip->tracks().empty()) total += std::max(each->weight, 0.f);
    return total;
}

void ClipPlayer::whenEnabled() {
    // The flag keeps a player that is disabled and enabled again before the next sweep from being
    // listed, and stepped, twice.
    if (!std::exchange(listed, true)) runningPlayers.add(this);
    if (playsAutomatically && !isPlaying() && defaultState()) play();
}

void ClipPlayer::whenDisabled() {
    if (!object().isActive()) stop();
}

// By index: events may start more players.
void ClipPlayer::stepAll() {
    for (int i = 0; i < runningPlayers.size(); ++i) {
        const Ref<ClipPlayer> player = runningPlayers[i];
        if (player->isRunning() && player->isPlaying())
            guarded("A clip player", [&] { player->step(deltaSecondsOf(player->clock)); });
    }
    // The assignment also clears the flag of each player that is dropped, so that enabling can
    // list it again.
    runningPlayers.removeIf([](const Ref<ClipPlayer>& player) { return !(player->listed = player->isRunning()); });
}

void ClipPlayer::step(float deltaSeconds) {
    struct Stepped {
        Ref<ClipState> state;
        int run;
    };
    static List<Stepped> stepped;
    stepped.clear();
    for (const Ref<ClipState>& each : playing) {
        each->step(deltaSeconds);
        // With length 2, a time of 1.98 plus 0.05 gives 2.03, which is cut to 2 before sampling.
        if (each->hasRunOut()) each->seconds = each->speed < 0 ? 0 : each->lengthSeconds();
        stepped.add({each, each->run});
    }
    sample();

    // A clip that a handler has stopped or moved meanwhile has its turn in the next frame.
    for (const auto& [each, run] : stepped) {
        if (each->run == run) raiseEventsOf(*each);
        if (each->run == run) retireIfOver(*each);
    }
    stepped.clear();
}

void ClipPlayer::raiseEventsOf(ClipState& state) {
    // Kept from call to call, so that a fight full of events allocates nothing.
    static List<Ref<ClipEvent>> passed;
    static ValueList arguments;
    passed.clear();
    state.takePassedEvents(passed);
    const int run = state.run;
    for (const Ref<ClipEvent>& event : passed) {
        // A handler may have moved or stopped this clip, or destroyed the player; the remaining
        // events are then void.
        if (state.run != run || isDestroyed()) break;
        arguments.clear();
        arguments.add(Value(event));
        if (object().send(event->operation, arguments)) continue;
        Log::writeOnce(LogKind::warning,
                       concat("Nothing on ", object().name, " takes the clip event ", event->operation, "."));
    }
    passed.clear();
    arguments.clear();
}

void ClipPlayer::retireIfOver(ClipState& state) {
    if (!state.hasFadedOut() && !state.hasRunOut()) return;
    // `halt` rewinds to 0, so the end time is saved and put back; `spent` makes the next play
    // start over.
    const double endSeconds = state.hasRunOut() ? state.seconds : 0;
    playing.remove(&state);
    state.halt();
    state.seconds = endSeconds;
    state.spent = true;
}

} // namespace engine

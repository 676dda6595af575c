#include "engine/app/ScriptedPlayer.h"

#include "engine/app/LaunchOptions.h"
#include "engine/app/ServerOrders.h"
#include "engine/devgui/DevGui.h"
#include "engine/devgui/Diagnostics.h"
#include "engine/device/StandIns.h"
#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

#include <cstdio>

namespace engine {

namespace {

constexpr float defaultPatienceSeconds = 90;
constexpr int scriptFinger = 0;

/// Ends the step that is under way when the game quits.
struct GameHasQuit {};

/// Of several objects of one name the last is taken, since what was opened last lies on top.
Ref<SceneObject> objectNamed(const std::string& name) {
    const List<Ref<SceneObject>> objects = World::allNamed(name);
    if (objects.empty()) throw Fault(concat("there is no active ", name));
    return objects.back();
}

Value askObject(const std::string& name, std::string_view question, std::string_view complaint) {
    for (const Ref<Component>& component : objectNamed(name)->allBelow<Component>())
        if (const Member* member = component->runtimeType().member(question)) return member->get(&*component);
    throw Fault(concat(name, complaint));
}

/// What the developer GUI shows goes by this mark and a piece of its text.
constexpr char guiMark = '@';

bool isPresent(const std::string& name) {
    return name.starts_with(guiMark) ? DevGui::find(name.substr(1)).has_value() : static_cast<bool>(World::find(name));
}

Vec2 centerOf(const std::string& name) {
    if (!name.starts_with(guiMark))
        return valueAs<Vec2>(askObject(name, "screenCenter", " has no place on the screen"));
    if (const std::optional<Vec2> center = DevGui::find(name.substr(1))) return *center;
    throw Fault(concat("the developer GUI doesn't show ", name));
}

bool isOnScreen(Vec2 point) { return Rect::between({}, Display::size()).contains(point); }

Vec2 screenCenterOf(const std::string& name) {
    const Vec2 center = centerOf(name);
    if (!isOnScreen(center)) throw Fault(concat(name, " lies outside the screen"));
    return center;
}

/// What still slides in can't be tapped yet.
bool hasArrived(const std::string& name) { return isPresent(name) && isOnScreen(centerOf(name)); }

void tiltStick(Vec2 tilt) {
    Input::postAxis(Axis::leftX, std::clamp(tilt.x, -1.f, 1.f));
    Input::postAxis(Axis::leftY, std::clamp(tilt.y, -1.f, 1.f));
}

/// Leads the hero, who stands on the point of the ground that the main camera looks at, around what is in the way.
class Helmsman {
public:
    /// Nothing once the hero has arrived.
    std::optional<Vec2> tiltTowards(Vec3 place) {
        constexpr float closeEnough = 0.3f;
        const SceneObject& eye = Camera::main()->object();
        const Vec3 way = place - (eye.position() + eye.forward() * ((place.y - eye.position().y) / eye.forward().y));
        if (way.length() < closeEnough) return std::nullopt;
        if (Clocks::real() >= nextLook) look(way.length());
        const Vec2 ahead = Vec2{dot(way, eye.right()), dot(way, cross(eye.right(), Vec3::up))}.normalized();
        return Vec2{ahead.x - sideways * ahead.y, ahead.y + sideways * ahead.x};
    }

private:
    /// Whoever has come no nearer goes round by one side for a while, and then by the other.
    void look(float distance) {
        constexpr float lookEverySeconds = 0.7f, leastProgress = 0.3f;
        const bool isStuck = distance > lastDistance - leastProgress;
        sideways = isStuck && sideways == 0 ? std::exchange(nextSide, -nextSide) : 0;
        lastDistance = distance;
        nextLook = Clocks::real() + lookEverySeconds;
    }

    double nextLook = 0;
    float lastDistance = 1e9f, sideways = 0, nextSide = 3;
};

} // namespace

const std::string& ScriptedPlayer::Step::word(int index) const {
    if (!words.hasIndex(index)) throw Fault("an argument is missing");
    return words[index];
}

float ScriptedPlayer::Step::number(int index) const { return valueAs<float>(word(index)); }

// Scripts count from the upper left corner, as a screenshot does.
Vec2 ScriptedPlayer::Step::point(int index) const { return {number(index), Display::size().y - number(index + 1)}; }

Key ScriptedPlayer::Step::key(int index) const {
    const Key named = valueAs<Key>(word(index) == "back" ? "escape" : word(index));
    if (enumeratorName(named).empty()) throw Fault("there is no such key");
    return named;
}

Result<> ScriptedPlayer::playFile(const std::string& path) {
    const Result<std::string> script = readFile(path);
    if (!script) return Failure{script.error()};
    const std::string outerFolder = std::exchange(folder, path.substr(0, path.size() - fileNameOf(path).size()));
    const Result<> played = play(*script);
    folder = outerFolder;
    return played ? played : Failure{concat(path, " ", played.error())};
}

Result<> ScriptedPlayer::play(std::string_view script) {
    const List<std::string> lines = split(script, "\n");
    for (int i = 0; i < lines.size() && !FrameLoop::isQuitRequested(); ++i) {
        const std::string_view line = trim(lines[i]);
        try {
            if (!line.empty() && !line.starts_with('#')) perform(withArguments(std::string(line)));
        } catch (const Fault& fault) {
            return Failure{concat("line ", i + 1, ", \"", line, "\": ", fault.what())};
        } catch (const GameHasQuit&) {
            if (line.starts_with("until"))
                return Failure{concat("line ", i + 1, ", \"", line, "\": the game has quit")};
        }
    }
    return {};
}

void ScriptedPlayer::printLine(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

void ScriptedPlayer::perform(std::string_view line) {
    using Self = ScriptedPlayer;
    static const Dictionary<std::string, void (Self::*)(const Step&)> steps{
        {"wait", &Self::wait},     {"until", &Self::until},   {"gone", &Self::gone},   {"tap", &Self::tap},
        {"hold", &Self::hold},     {"drag", &Self::drag},     {"stick", &Self::stick}, {"type", &Self::type},
        {"key", &Self::key},       {"shot", &Self::shot},     {"print", &Self::print}, {"quit", &Self::quit},
        {"device", &Self::device}, {"server", &Self::server}, {"steer", &Self::steer}, {"press", &Self::press},
        {"lift", &Self::lift},     {"do", &Self::include},    {"send", &Self::send},   {"approach", &Self::approach},
        {"follow", &Self::follow}, {"memory", &Self::memory}, {"sleep", &Self::sleep}, {"list", &Self::list},
        {"if", &Self::performIf}};

    const std::string_view name = line.substr(0, line.find(' '));
    const std::string_view text = trim(line.substr(name.size()));
    if (!steps.contains(name)) throw Fault(concat("the steps are ", join(steps.keys(), ", ")));
    (this->*steps.at(name))({split(text, " ", EmptyPieces::drop), std::string(text)});
}

void ScriptedPlayer::wait(const Step& step) { pass(step.number(0)); }
void ScriptedPlayer::until(const Step& step) { awaitPresence(step, true); }
void ScriptedPlayer::gone(const Step& step) { awaitPresence(step, false); }

void ScriptedPlayer::tap(const Step& step) {
    const Vec2 point = step.words.size() == 2 && parseFloat(step.word(0)) ? step.point(0) : screenCenterOf(step.text);
    moveFinger(point, point, 0);
}

void ScriptedPlayer::hold(const Step& step) {
    const Vec2 point = screenCenterOf(step.word(0));
    Input::postTouch(scriptFinger, Touch::Phase::began, point);
    pass(step.number(1));
    List<std::string> meanwhile;
    meanwhile.append(std::span(step.words).subspan(2));
    if (!meanwhile.empty()) perform(join(meanwhile, " "));
    Input::postTouch(scriptFinger, Touch::Phase::ended, point);
    frame();
}

void ScriptedPlayer::drag(const Step& step) { moveFinger(step.point(0), step.point(2), step.number(4)); }

void ScriptedPlayer::stick(const Step& step) {
    const float seconds = step.number(2);
    tiltStick({step.number(0), step.number(1)});
    pass(seconds);
    tiltStick({});
}

void ScriptedPlayer::send(const Step& step) {
    ValueList arguments;
    for (int i = 2; i < step.words.size(); ++i) arguments.add(step.words[i]);
    const auto takesIt = [&](const Ref<Component>& component) {
        return component->runtimeType().name == step.word(0) && component->object().send(step.word(1), arguments);
    };
    const Type* type = Type::find(step.word(0));
    const Member* operation = type ? type->operation(step.word(1), arguments) : nullptr;
    if (operation && operation->address) operation->call(nullptr, arguments);
    else if (std::ranges::none_of(World::all<Component>(), takesIt))
        throw Fault(concat("no active ", step.word(0), " has the operation ", step.word(1)));
    frame();
}

void ScriptedPlayer::steer(const Step& step) {
    tiltStick({step.number(0), step.number(1)});
    frame();
}

void ScriptedPlayer::approach(const Step& step) {
    const Ref<SceneObject> goal = objectNamed(step.word(0));
    const auto isStopped = [&step] { return step.words.size() > 1 && isPresent(step.word(1)); };
    Helmsman helmsman;
    for (const double end = Clocks::real() + defaultPatienceSeconds; goal && goal->isActive() && !isStopped();
         frame()) {
        if (Clocks::real() >= end) throw Fault(concat(step.word(0), " was not reached"));
        const std::optional<Vec2> tilt = helmsman.tiltTowards(goal->position());
        if (!tilt) break;
        tiltStick(*tilt);
    }
    tiltStick({});
}

void ScriptedPlayer::follow(const Step& step) {
    constexpr float glanceSeconds = 0.5f;
    const double end = Clocks::real() + step.number(1);
    const auto leads = std::span(step.words).subspan(2);
    for (pass(glanceSeconds); !isPresent(step.word(0)); pass(glanceSeconds)) {
        const auto lead = std::ranges::find_if(leads, hasArrived);
        if (Clocks::real() >= end)
            throw Fault(concat(step.word(0), " was not reached by ", lead == leads.end() ? "waiting" : *lead));
        if (lead != leads.end()) tap({{*lead}, *lead});
    }
}

void ScriptedPlayer::press(const Step& step) {
    Input::postKeyDown(step.key(0));
    frame();
}

void ScriptedPlayer::lift(const Step& step) {
    Input::postKeyUp(step.key(0));
    frame();
}

void ScriptedPlayer::performIf(const Step& step) {
    if (isPresent(step.word(0))) perform(trim(std::string_view(step.text).substr(step.word(0).size())));
}

void ScriptedPlayer::include(const Step& step) {
    const List<std::string> outerArguments = std::exchange(arguments, step.words);
    const Result<> played = playFile(step.word(0).starts_with('/') ? step.text : folder + step.word(0));
    arguments = outerArguments;
    if (!played) throw Fault(played.error());
}

std::string ScriptedPlayer::withArguments(std::string line) const {
    for (int i = 1; i < arguments.size(); ++i) line = replaceAll(line, concat('$', i), arguments[i]);
    return line;
}

void ScriptedPlayer::type(const Step& step) {
    Input::postText(step.text);
    frame();
}

void ScriptedPlayer::key(const Step& step) {
    press(step);
    lift(step);
}

void ScriptedPlayer::shot(const Step& step) {
    frame(Drawing::draw);
    if (const Result<> written = writeFile(step.text, Display::capture().encodePng()); !written)
        throw Fault(written.error());
}

void ScriptedPlayer::print(const Step& step) { output(askObject(step.text, "text", " shows no text").text()); }

void ScriptedPlayer::list(const Step&) {
    for (const Ref<Component>& component : World::all<Component>())
        if (const Member* test = component->runtimeType().operation("isReachable");
            test && test->call(&*component) == Value(true))
            output(component->object().path());
}

void ScriptedPlayer::memory(const Step&) {
    output(concat("second ", truncateToInt(Clocks::real()), " objects ", Diagnostics::loadedObjects().size(), " bytes ",
                  Diagnostics::heapBytesInUse()));
}

void ScriptedPlayer::device(const Step& step) {
    StandIns::setOutcome(valueAs<PhoneService>(step.word(0)), valueAs<ServiceOutcome>(step.word(1)));
}

void ScriptedPlayer::server(const Step& step) {
    const LaunchOptions& options = LaunchOptions::current;
    const std::string answer = *orderServer(options.server, step.text);
    if (!answer.empty()) output(answer);
    // A phone's calendar is right as a rule.
    if (options.leadsServer && step.word(0) == "clock" && step.words.size() > 1)
        Clocks::setDevice(valueAs<double>(*orderServer(options.server, "clock")));
}

void ScriptedPlayer::sleep(const Step& step) {
    FrameLoop::setPaused(true);
    Clocks::skip(step.number(0));
    FrameLoop::setPaused(false);
    frame();
}

void ScriptedPlayer::quit(const Step&) { FrameLoop::requestQuit(); }

void ScriptedPlayer::frame(Drawing drawing) {
    if (FrameLoop::isQuitRequested()) throw GameHasQuit();
    runFrame(drawing);
}

void ScriptedPlayer::pass(float seconds) {
    const double end = Clocks::real() + seconds;
    do frame();
    while (Clocks::real() + FrameClock::slackSeconds < end);
}

void ScriptedPlayer::awaitPresence(const Step& step, bool present) {
    const float patience = step.words.size() > 1 ? step.number(1) : defaultPatienceSeconds;
    for (const double end = Clocks::real() + patience; isPresent(step.word(0)) != present; frame())
        if (Clocks::real() >= end)
            throw Fault(
                concat(step.word(0), present ? " did not appear in " : " was still there after ", patience, " s"));
}

void ScriptedPlayer::moveFinger(Vec2 from, Vec2 to, float seconds) {
    Input::postTouch(scriptFinger, Touch::Phase::began, from);
    frame();
    for (const double start = Clocks::real(); Clocks::real() - start < seconds; frame())
        if (from != to)
            Input::postTouch(scriptFinger, Touch::Phase::moved, mix(from, to, (Clocks::real() - start) / seconds));
    if (from != to) {
        Input::postTouch(scriptFinger, Touch::Phase::moved, to);
        frame();
    }
    Input::postTouch(scriptFinger, Touch::Phase::ended, to);
    frame();
}

} // namespace engine

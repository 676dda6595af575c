#include "game/devtools/console/CommandLineUI.h"

#include "engine/device/Device.h"
#include "engine/render/SkinRenderer.h"
#include "engine/widgets/controls/TextField.h"
#include "game/devtools/console/CommandLine.h"
#include "game/devtools/gui/Swipe.h"
#include "game/foundation/scene/Screen.h"

DESCRIBE(CommandLineUI, Toggle, Resize, Focus, Watch, ("private"), _visible, dragged, panelHeight, moving, inputRow,
         logView, shownLogSize, watchList, watchWindow, frameRate, playback, drawFps, bigHead)

namespace {

constexpr float dragHandleHeight = 9;
/// How far from the top edge, or from the panel's, a finger takes hold of it.
constexpr float gripReach = 50;

float TallestPanel() { return DevGui::screenSize().y - dragHandleHeight; }

void EnlargeHeads() {
    static const Dictionary<std::string, float> bigHeadScale{
        {"Head", 2.6f}, {"LeftHand", 1.8f}, {"RightHand", 1.8f}, {"LeftFoot", 1.5f}, {"RightFoot", 1.5f}};
    for (const Ref<SkinRenderer>& skin : World::all<SkinRenderer>())
        for (const Ref<SceneObject>& bone : skin->bones)
            if (const float* scale = bone ? bigHeadScale.find(bone->name) : nullptr)
                bone->setLocalScale(Vec3::one * *scale);
}

} // namespace

void CommandLineUI::whenCreated() {
    Screen::onSetResolution.addOnce(ChooseScale);
    ChooseScale();
    Swipe::Instance()->eventHandler += {this, &CommandLineUI::OnGesture};
    CommandLine::watchHandler = {
        this, [this](const std::string& expression, const std::string& result) { watchList[expression] = result; }};
    CommandLine::AddHandler({this, &CommandLineUI::OnCommand});
    CommandLine::Initialize();
}

void CommandLineUI::ChooseScale() {
    constexpr float desktopDpi = 132;
    const bool isHandheld = Device::isAndroid() || Device::isIPhone();
    DevGui::setScale(isHandheld ? std::max(Screen::logicalDpi() / desktopDpi, 1.f) : 1);
}

bool CommandLineUI::OnCommand(const CommandLine::Words& words) {
    const std::string name = toLower(words[0]);
    if (name == "?") {
        CommandLine::Help("fps", "Show or hide FPS.");
        CommandLine::Help("bighead | dato", "Switch the \"big head mode\" on or off.");
        CommandLine::Help("watch | w", "Watch the script by reflection");
    } else if (name == "fps") {
        drawFps = !drawFps;
    } else if (name == "bighead" || name == "dato") {
        bigHead = !bigHead;
        CommandLine::Log(bigHead ? "bighead on" : "bighead off");
    } else if (name == "watch" || name == "w") {
        if (words.size() == 1) watchList.clear();
        else Watch(join(words, " ").substr(words[0].size() + 1));
    } else {
        return false;
    }
    return true;
}

bool CommandLineUI::Watch(const std::string& command) { return CommandLine::Execute("call -w " + command); }

void CommandLineUI::update() {
    frameRate.Count();
    if (DevGui::wasReleased(Key::f12) || DevGui::wasReleased(Key::f13)) Toggle();
    for (const std::string& expression : watchList.keys())
        if (!Watch(expression)) watchList.erase(expression);
}

void CommandLineUI::lateUpdate() {
    // After the animation, which poses the bones anew in every frame.
    if (bigHead) EnlargeHeads();
    if (!TextField::focused()) playback.Update(frameRate.fps());
}

// Coming and going

bool CommandLineUI::Toggle() {
    const bool wasVisible = _visible;
    if (wasVisible) Move(OnClosed());
    else Focus("", 0);
    return wasVisible;
}

void CommandLineUI::Resize(float heightRatio) {
    Move(SlideTo(std::min(DevGui::screenSize().y * std::clamp(heightRatio, 0.f, 1.f), TallestPanel())));
}

void CommandLineUI::Focus(const std::string& command, float duration) {
    if (!command.empty()) inputRow.Type(command, duration);
    if (!_visible) Resize(0.5f);
    inputRow.RequestFocus();
}

void CommandLineUI::OnGesture(const Swipe& finger) {
    if (logView.dragged || inputRow.IsListDragged() || watchWindow.dragged) return;
    const bool holdsTheEdge = std::abs(finger.startPosition.y / DevGui::scale() - panelHeight) <= gripReach;
    const auto isSteep = [](float degrees, float least) { return std::abs(std::abs(degrees) - 90) < 90 - least; };
    if (!holdsTheEdge && !dragged) return;

    if (finger.state == Swipe::states::touch_moved && !dragged && isSteep(finger.angle(), 45)) {
        Move(OnDragged());
    } else if (finger.swiped() && isSteep(finger.swipeAngle(), 30)) {
        const bool isDownward = finger.swipeAngle() > 0;
        if (isDownward && (dragged || !_visible)) Resize(1);
        else if (!isDownward && _visible) Move(OnClosed());
    }
}

void CommandLineUI::Move(Routine movement) {
    moving.stop();
    dragged = false;
    moving = run(std::move(movement));
}

Routine CommandLineUI::SlideTo(float height) {
    constexpr double slideSeconds = 0.2;
    _visible = true;
    const float from = panelHeight;
    for (const double start = Clocks::real(); Clocks::real() < start + slideSeconds; co_await nextFrame())
        panelHeight = mix(from, height, static_cast<float>((Clocks::real() - start) / slideSeconds));
    panelHeight = height;
}

Routine CommandLineUI::OnClosed() {
    co_await SlideTo(0);
    _visible = false;
}

Routine CommandLineUI::OnDragged() {
    const Ref<Swipe> finger = Swipe::Instance();
    const float from = panelHeight;
    dragged = _visible = true;
    for (; finger->isTouching(); co_await nextFrame())
        panelHeight = std::clamp(from + finger->offset().y / DevGui::scale(), 0.f, TallestPanel());
    dragged = false;
    if (panelHeight >= 2 * dragHandleHeight) co_return;
    panelHeight = 0;
    _visible = false;
}

// Drawing

void CommandLineUI::drawGui() {
    if (_visible) DrawPanel();
    if (!watchList.empty()) DrawWatches();
    else watchWindow = {};
    if (drawFps) frameRate.Draw("FPS", guiDepth - 2);
    playback.Draw(guiDepth - 2);
}

void CommandLineUI::DrawPanel() {
    // A low panel keeps the layout of a usable one, and hides its upper part above the screen.
    constexpr float leastHeight = 120;
    const float width = DevGui::screenSize().x, bottom = std::min(panelHeight, TallestPanel());
    const float top = std::min(bottom - leastHeight, 0.f);
    DevGui::beginWindow("Console", {.area = {0, top, width, bottom - top + dragHandleHeight}, .depth = guiDepth});

    const std::string& log = CommandLine::log();
    if (std::exchange(shownLogSize, log.size()) != log.size()) logView.ScrollTo({0, 1e6f});
    logView.Begin("Log", {0, -DevGui::rowHeight() - dragHandleHeight});
    DevGui::wrappedLabel(log);
    logView.End();
    inputRow.Draw(guiDepth);

    DevGui::fill({0, bottom, width, dragHandleHeight}, {0.4f, 0.4f, 0.4f, 0.5f});
    DevGui::labelAt({width / 2 - 42, bottom - 5}, "<color=silver><b>............");
    DevGui::endWindow();
}

void CommandLineUI::DrawWatches() {
    constexpr float closeWidth = 25;
    watchWindow.Begin("Watch", guiDepth - 1, DevGui::screenSize().x * 0.8f);
    for (const std::string& expression : watchList.keys()) {
        const bool closes = DevGui::button("<b>x</b>##" + expression, closeWidth);
        DevGui::sameLine();
        DevGui::wrappedLabel(watchList.at(expression));
        if (closes) watchList.erase(expression);
    }
    watchWindow.End();
}

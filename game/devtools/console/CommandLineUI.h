#pragma once
#include "game/devtools/console/ConsoleInput.h"
#include "game/devtools/console/PlaybackKeys.h"
#include "game/foundation/CDaemonOf.h"

class Swipe;

/// The console's window: a panel with the log and the input row, which F12 or a swipe brings down from the top edge.
/// It also shows watched expressions and the frame rate, and has the keys that steer game time.
class CommandLineUI : public CDaemonOf<CommandLineUI> {
public:
    /// The other tools lie behind it.
    static constexpr int guiDepth = -1000;

    bool visible() const { return _visible; }
    /// Slides it in or out, and answers whether it is on show.
    bool Toggle();
    /// Slides it to that share of the screen's height.
    void Resize(float heightRatio);
    /// Opens it if need be, and types a command for the developer to go on with.
    void Focus(const std::string& command, float duration);
    /// Shows an expression's value, anew in every frame, until it fails or is closed.
    static bool Watch(const std::string& command);
    static bool DrawFPS() { return Instance()->drawFps; }

private:
    static const Type description;

    void whenCreated() override;
    void update() override;
    void lateUpdate() override;
    void drawGui() override;

    static void ChooseScale();
    bool OnCommand(const List<std::string>& words);
    void OnGesture(const Swipe& finger);
    void Move(Routine movement);
    Routine SlideTo(float height);
    Routine OnClosed();
    Routine OnDragged();
    void DrawPanel();
    void DrawWatches();

    bool _visible = false, dragged = false;
    float panelHeight = 0;
    Routine moving;
    ConsoleInput inputRow;
    GUILayoutExt::ScrollView logView;
    std::size_t shownLogSize = 0;

    /// The latest result by expression.
    Dictionary<std::string, std::string> watchList;
    GUILayoutExt::Window watchWindow;

    GUILayoutExt::FrameRate frameRate;
    PlaybackKeys playback;
    bool drawFps = false, bigHead = false;
};

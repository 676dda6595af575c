#pragma once
#include "engine/input/Key.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Plays the game from a script, as a finger and a keyboard would: what is covered, locked or disabled gets nothing.
/// docs/testing.md lists the steps.
///
/// It knows the widgets by name only: `screenCenter` tells it where an object is, and `text` what it shows.
class ScriptedPlayer {
public:
    /// `runFrame` runs one frame of the game and leaves what it has drawn on the screen.
    explicit ScriptedPlayer(Callback<void(Drawing)> runFrame) : runFrame(std::move(runFrame)) {}

    /// Runs frames until the script has ended or the game quits. A failure names the line and says why.
    Result<> play(std::string_view script);
    Result<> playFile(const std::string& path);

    /// What `print` and `server` have to say; standard output unless replaced.
    Callback<void(const std::string& line)> output = printLine;

private:
    /// The words after a step's name, and the same as one text.
    struct Step {
        List<std::string> words;
        std::string text;

        const std::string& word(int index) const;
        float number(int index) const;
        Vec2 point(int index) const;
        Key key(int index) const;
    };

    static void printLine(const std::string& line);

    void perform(std::string_view line);
    void wait(const Step& step);
    void until(const Step& step);
    void gone(const Step& step);
    void tap(const Step& step);
    void hold(const Step& step);
    void drag(const Step& step);
    void stick(const Step& step);
    void steer(const Step& step);
    void approach(const Step& step);
    void follow(const Step& step);
    void send(const Step& step);
    void press(const Step& step);
    void lift(const Step& step);
    void performIf(const Step& step);
    void include(const Step& step);
    void type(const Step& step);
    void key(const Step& step);
    void shot(const Step& step);
    void print(const Step& step);
    void list(const Step& step);
    void memory(const Step& step);
    void device(const Step& step);
    void server(const Step& step);
    void sleep(const Step& step);
    void quit(const Step& step);

    /// Puts the words that the script was given in the places of "$1", "$2" …
    std::string withArguments(std::string line) const;
    void frame(Drawing drawing = Drawing::skip);
    void pass(float seconds);
    void awaitPresence(const Step& step, bool present);
    void moveFinger(Vec2 from, Vec2 to, float seconds);

    Callback<void(Drawing)> runFrame;
    std::string folder;          ///< of the file that is being played, with its "/"
    List<std::string> arguments; ///< its path and the words after that
};

} // namespace engine

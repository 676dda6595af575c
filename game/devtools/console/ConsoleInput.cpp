/*
 * Draws the console's input row and decides in each frame what a key or a tap means: typing,
 * taking a completion, stepping through the history or running the command. Completions belong to
 * lastInput, so a difference between input and lastInput is the sign that new ones are needed.
 * Code that replaces the text without wanting completions sets both through Show. Draw depends on
 * its order: the field is drawn first, then completions may claim the key, and what is left over
 * runs or recalls.
 */
#include "game/devtools/console/ConsoleInput.h"

#include "game/devtools/console/CommandLine.h"
#include "game/foundation/CDaemon.h"

namespace {

/// The field has one line, and shows a line break as this.
constexpr std::string_view lineBreakSign = "¶";

} // namespace

void ConsoleInput::Draw(int depth) {
    constexpr float arrowWidth = 32, executeWidth = 100;
    FollowTyping();
    int historyStep = -DevGui::button("<b><</b>", arrowWidth);
    DevGui::sameLine();
    historyStep += DevGui::button("<b>></b>", arrowWidth);
    DevGui::sameLine();
    const bool breaksLine =
        focused && DevGui::wasTyped(Key::enter) && (DevGui::isHeld(Key::alt) || DevGui::isHeld(Key::shift));
    if (breaksLine) DevGui::typeText(lineBreakSign);
    DrawField();
    DevGui::sameLine();
    bool executes = DevGui::button("<b>Execute</b>", executeWidth);

    // Noted before FollowCompletion, which may clear the list. While a list was on show, the up
    // and down keys don't step through the history, and Escape closes the list before a second
    // Escape gives up the focus.
    const bool hadList = IsListShown();
    if (!FollowCompletion(depth) && focused) {
        executes |= DevGui::wasTyped(Key::enter) && !breaksLine;
        if (!hadList) historyStep += DevGui::wasTyped(Key::down) - DevGui::wasTyped(Key::up);
        if (DevGui::wasTyped(Key::escape)) hadList ? autoCompleteList.clear() : DevGui::clearFocus();
    }
    if (executes && !input.empty()) Submit();
    else if (historyStep != 0) Recall(historyStep);
    // Comes last, so that it sees what typing, a completion or a recalled line has made of the
    // input in this frame.
    RefreshCompletions();
}

void ConsoleInput::DrawField() {
    constexpr float roomForExecute = 106;
    if (std::exchange(autoFocus, false)) DevGui::focusNext();
    // The invitation pulses between white and grey.
    const int shade = roundHalfAway(mix(255.f, 128.f, static_cast<float>(std::sin(2 * Clocks::real()) + 1) / 2));
    const std::string invitation = formatText("<color=#{0:X2}{0:X2}{0:X2}>Input command here...", shade);
    DevGui::textField("CommandField", input, {.width = -roomForExecute, .placeholder = invitation, .leavesKeys = true});
    focused = DevGui::lastHasFocus();
    field = DevGui::lastRect();
    // The grey rest is drawn just behind the typed text. It is left out while input has moved on
    // from lastInput, since the completions then belong to the older text.
    if (const std::string whole = Completed(); input == lastInput && whole.size() > input.size())
        DevGui::labelAt(field.min() + Vec2{6 + DevGui::measure(input).x, 4},
                        "<color=grey>" + whole.substr(input.size()));
}

bool ConsoleInput::FollowCompletion(int depth) {
    bool tapped = false;
    if (IsListShown()) {
        constexpr int mostRows = 10;
        constexpr float listWidth = 300;
        const float x = field.x + DevGui::measure(lastInput.substr(0, autoCompleteStart)).x;
        DevGui::beginWindow("Completions", {.area = {x, field.max().y}, .depth = depth - 1, .padding = 3});
        // Enter isn't counted as a tap, because the test of the keys below deals with it.
        tapped = list.Draw("List", autoCompleteIndex, autoCompleteList, mostRows, listWidth) &&
                 !DevGui::wasTyped(Key::enter);
        listArea = DevGui::endWindow();
        if (GUILayoutExt::WasPressedOutside(listArea) || DevGui::wasTyped(Key::left)) autoCompleteList.clear();
    }

    const std::string whole = Completed();
    // A word that is already complete leaves Enter free to run the command.
    if (whole.empty() || whole == lastInput) return false;
    // A blank goes on to the next word, and a dot to the next member.
    const bool goesOn = input == lastInput + " " || (input == lastInput + "." && containsText(trim(lastInput), " "));
    const bool byKey = focused && input == lastInput &&
                       (DevGui::wasTyped(Key::enter) || DevGui::wasTyped(Key::tab) || DevGui::wasTyped(Key::right));
    // From "d Scr" and a typed dot this makes "d Screen." if Screen is the chosen completion.
    // lastInput stays behind on purpose, so RefreshCompletions goes on to ask for the members.
    if (goesOn) input = whole + input.back();
    else if (tapped || byKey) Show(whole);
    autoFocus = tapped;
    return tapped || byKey;
}

void ConsoleInput::RefreshCompletions() {
    if (input == lastInput) return;
    lastInput = input;
    autoCompleteList = CommandLine::AutoCompleteCommand(input, autoCompleteStart);
    // A word that is complete as it stands comes first, so that Enter doesn't turn "c" into "call".
    autoCompleteIndex = std::max(autoCompleteList.indexOf(input.substr(autoCompleteStart)), 0);
    list.view.ScrollTo({});
}

// With a keyboard, a single completion is only hinted at, since a key takes it.
bool ConsoleInput::IsListShown() const {
    return autoCompleteList.size() > (Input::lastDevice() == InputDevice::touchScreen ? 0 : 1);
}

std::string ConsoleInput::Completed() const {
    // An empty list has no such index, and the empty answer tells callers that there is nothing to
    // complete.
    if (!autoCompleteList.hasIndex(autoCompleteIndex)) return "";
    return lastInput.substr(0, autoCompleteStart) + autoCompleteList[autoCompleteIndex];
}

void ConsoleInput::Submit() {
    // A command may load a scene or draw, which it mustn't in the middle of the GUI.
    CDaemon::CallAfterOneFrame(
        {nullptr, [command = replaceAll(input, lineBreakSign, "\n")] { CommandLine::Execute(command); }});
    if (inputHistory.empty() || inputHistory.back() != input) inputHistory.add(input);
    if (inputHistory.size() > maxInputHistoryCount) inputHistory.removeAt(0);
    // One past the newest entry: with three entries the index is 3, and a step back gives 2, the
    // newest. Stepping forward to 3 again leaves the field as it is.
    inputHistoryIndex = inputHistory.size();
    Show("");
}

void ConsoleInput::Recall(int step) {
    inputHistoryIndex = std::clamp(inputHistoryIndex + step, 0, inputHistory.size());
    if (inputHistory.hasIndex(inputHistoryIndex)) Show(inputHistory[inputHistoryIndex]);
}

void ConsoleInput::Show(std::string text) {
    lastInput = input = std::move(text);
    autoCompleteList.clear();
}

void ConsoleInput::Type(std::string command, float seconds) {
    typedCommand = std::move(command);
    typingStart = Clocks::unscaled.now();
    typingSeconds = seconds;
}

void ConsoleInput::FollowTyping() {
    if (!typedCommand) return;
    const double elapsed = Clocks::unscaled.now() - typingStart;
    // Twelve letters over 2 seconds show 12 * 0.5 / 2 = 3 of them after half a second. With a
    // duration of 0 this line is skipped, division and all, and the command appears at once.
    if (elapsed < typingSeconds)
        return Show(unitRange(*typedCommand, 0, truncateToInt(unitCount(*typedCommand) * elapsed / typingSeconds)));
    // Empties lastInput too, so that the full command differs from it and gets completions at the
    // end of Draw.
    Show("");
    input = *std::exchange(typedCommand, std::nullopt);
}

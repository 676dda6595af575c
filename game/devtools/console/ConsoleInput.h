#pragma once
#include "game/devtools/gui/GUILayoutExt.h"

/// The console's input row: the field with its history, and the completions that drop down from it.
class ConsoleInput {
public:
    static constexpr int maxInputHistoryCount = 100;

    /// At the foot of the console's window, whose depth is given.
    void Draw(int depth);
    /// The field takes the focus when it is next drawn.
    void RequestFocus() { autoFocus = true; }
    /// Puts a command into the field letter by letter, in that much real time.
    void Type(std::string command, float seconds);
    bool IsListDragged() const { return IsListShown() && list.view.dragged; }

private:
    void FollowTyping();
    void DrawField();
    /// True when the player has taken a completion, in a way that should do nothing else.
    bool FollowCompletion(int depth);
    void RefreshCompletions();
    bool IsListShown() const;
    std::string Completed() const;
    void Submit();
    void Recall(int step);
    /// Without asking for its completions.
    void Show(std::string text);

    std::string input;
    /// The text that the completions are for.
    std::string lastInput;
    bool focused = false, autoFocus = false;
    Rect field;

    List<std::string> inputHistory;
    int inputHistoryIndex = 0;

    /// Each replaces `lastInput` from `autoCompleteStart` on.
    List<std::string> autoCompleteList;
    int autoCompleteStart = 0, autoCompleteIndex = 0;
    GUILayoutExt::ListBox list;
    Rect listArea;

    /// What `Type` is still putting in.
    std::optional<std::string> typedCommand;
    double typingStart = 0, typingSeconds = 0;
};

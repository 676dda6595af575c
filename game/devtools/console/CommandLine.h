#pragma once
#include "game/foundation/Engine.h"

/// The core of the developer console, without its window: it splits a text into commands, offers each to a chain of
/// handlers, and keeps the log as rich text. All of it is class-level; it is an `Object` so that the evaluator reaches
/// it.
///
///     CommandLine::AddHandler({this, &Weather::OnCommand});
///
///     bool Weather::OnCommand(const CommandLine::Words& words) {
///         if (words[0] == "?") CommandLine::Help("rain | r", "Let it rain.");
///         …
class CommandLine : public Object {
public:
    /// One command: its name as it was typed, and its arguments.
    using Words = List<std::string>;
    /// Answers whether the command was its own. To the word "?" it replies with a `Help` for each of its commands.
    using CommandHandler = Callback<bool(const Words&)>;
    using LogListener = Callback<void(const LogEntry&)>;

    static constexpr std::size_t maxLogStringLength = 16000;
    /// Stands for a tab in the log.
    static constexpr std::string_view tabulator = "<color=#00000000>____</color>";

    /// Begins to capture the log, and brings the built-in commands and the window. Later calls do nothing.
    static void Initialize();
    /// A handler is in the chain once. The help follows a frame later.
    static void AddHandler(const CommandHandler& handler);
    /// The listener hears every entry of the log, also while `logSilence` is set.
    static void AddLogListener(const LogListener& listener);
    static void RemoveLogListener(const LogListener& listener);

    // Commands

    /// Runs a command for each line, up to the first that fails or that nobody knows. True when there was none such.
    static bool Execute(std::string_view commandString);
    /// Blanks separate words, except between double quotes. A line of blanks has no words.
    static List<Words> ParseCommand(std::string_view commandString);
    /// A word without, and with, the quotes that it needs in a command.
    static std::string EvalLiteral(std::string_view word);
    static std::string ToLiteral(std::string_view source);
    /// `commands` are the names of one command, separated by any of "|/,; ". It counts only inside a handler.
    static void Help(std::string_view commands, std::string_view description);
    /// The built-in commands (BuiltInCommands.cpp).
    static bool DefaultCommandHandler(const Words& words);
    /// What may replace `input` from `pos` on (Completion.cpp).
    static List<std::string> AutoCompleteCommand(std::string_view input, int& pos);
    /// Lets the evaluator find the types of a namespace by their short names.
    static void UseName(const std::string& name);
    static const List<std::string>& UsingNames();
    /// The names of all commands, sorted.
    static const List<std::string>& AvailableCommands();

    // The log

    /// Writes to the game's log, and so to the console's.
    static void Log(std::string_view msg);
    static const std::string& log();
    static void ClearLog();

    /// From the next frame on, whatever time scale the game sets is multiplied by this, from 0 to 100.
    static void GlobalTimeScale(float timeScale);

    static inline float globalTimeScale = 1;
    /// The evaluator's saved value, which commands call "t".
    static inline Value target;
    /// The evaluator also reaches run-time state.
    static inline bool nonPublic = false;
    /// A failure is shown as its message, instead of being logged as an exception.
    static inline bool catchException = true;
    static inline bool logSilence = false;
    /// Gets the results of "call -w" in place of the log.
    static inline Callback<void(const std::string& expression, const std::string& result)> watchHandler;

private:
    static const Type description;

    static bool ExecuteOne(const Words& words);
    static void LogHandler(const LogEntry& entry);
    static void RefreshHelp();
    static void ListHelp();
    static void AdjustTimeScale();
};

/*
 * Finds what the word at the end of the console's input may become. The first word of a lone
 * command is matched with the command names; the second, after a verb that evaluates, with what
 * may follow its last dot. That means members if the part before the dot leads to a described
 * type, and otherwise types and namespaces. No state is changed here: the caller gets the
 * candidates and, through pos, the place where the word they replace begins.
 */
#include "game/devtools/console/CommandLine.h"
#include "game/devtools/console/Evaluator.h"
#include "game/devtools/console/Reflection.h"

namespace {

/// Those that begin with `start` in any case; each once, and sorted.
List<std::string> BeginningWith(std::string_view start, const List<std::string>& names) {
    List<std::string> found;
    for (const std::string& name : names)
        if (equalsIgnoringCase(std::string_view(name).substr(0, start.size()), start) && !found.contains(name))
            found.add(name);
    std::ranges::sort(found, {}, toLower);
    return found;
}

/// Nothing when the path leads to no described type.
std::optional<List<std::string>> MemberNamesOf(std::string_view path) {
    const Type* type = nullptr;
    try {
        // An unknown type or a missing object raises a Fault, as happens while a path is half
        // typed. The caller then tries the path as a namespace.
        type = Evaluator(path).TypeReached();
    } catch (const Fault&) {
        return std::nullopt;
    }
    if (!type) return std::nullopt;
    List<std::string> names;
    for (const Member* member : Reflection::VisibleMembers(*type)) names.add(member->name);
    return names;
}

/// The types and namespaces directly within `space`, which is empty or ends with a dot.
List<std::string> TypeNamesIn(std::string_view space) {
    List<std::string> names;
    if (space.empty()) names.add("t");
    for (const Type* type : Type::all()) {
        const std::string full = Reflection::FullName(*type);
        if (equalsIgnoringCase(std::string_view(full).substr(0, space.size()), space))
            names.add(split(full.substr(space.size()), ".").front());
        // A short name is offered if looking it up leads back to this very type, so that it can't
        // stand for another one.
        if (const std::string brief = Reflection::ShortName(*type);
            space.empty() && Reflection::FindType(brief) == type)
            names.add(brief);
    }
    return names;
}

} // namespace

List<std::string> CommandLine::AutoCompleteCommand(std::string_view input, int& pos) {
    static const List<std::string> evaluatingVerbs{"c", "call", "d", "dump", "e", "eval", "w", "watch"};
    pos = static_cast<int>(std::min(input.find_first_not_of(" \t\r\n"), input.size()));
    const List<Words> commands = ParseCommand(input);
    if (commands.size() != 1 || commands[0].empty() || !input.ends_with(commands[0].back())) return {};
    const Words& words = commands[0];
    if (words.size() == 1) return BeginningWith(words[0], AvailableCommands());
    if (words.size() > 2 || !evaluatingVerbs.contains(toLower(words[0]))) return {};

    const std::string_view expression = words[1];
    // For "d Screen.wi", settled is "Screen." and composed is "wi", so pos becomes 11 - 2 = 9.
    // Without a dot, npos + 1 wraps round to 0 and settled is empty.
    const std::string_view settled = expression.substr(0, expression.rfind('.') + 1);
    const std::string_view composed = expression.substr(settled.size());
    pos = static_cast<int>(input.size() - composed.size());
    const auto members = settled.empty() ? std::nullopt : MemberNamesOf(settled.substr(0, settled.size() - 1));
    return BeginningWith(composed, members ? *members : TypeNamesIn(settled));
}

/*
 * Turns indented text into a tree of nodes by recursive descent, looking only at the current line.
 * `nextLine` moves to the next line that says something and sets `indent` and `rest`; the readers
 * then eat `rest` from the front, and the indentation decides which node a line belongs to. The
 * first error is thrown as a `Failure`, which `parse` catches and returns.
 */
#include "engine/scene/TreeText.h"

namespace engine {

namespace {

class TreeParser {
public:
    explicit TreeParser(std::string_view text) : lines(split(text, "\n")) {}

    Result<List<TreeNode>> parse() {
        try {
            TreeNode top;
            nextLine();
            readBelow(top, -1);
            if (!top.components.empty())
                return Failure{concat("line ", top.components[0].line, ": a component needs an object")};
            return std::move(top.children);
        } catch (const Failure& failure) {
            return failure;
        }
    }

private:
    static constexpr int endOfText = -1;
    // Bounds the recursion: each level of objects needs at least one more blank of indentation,
    // and brackets count their own depth.
    static constexpr int maxDepth = 100;

    [[noreturn]] void fail(std::string_view reason) const { throw Failure{concat("line ", lineNumber, ": ", reason)}; }

    void nextLine() {
        // Lines that are blank or only a comment are skipped. At the end of the text `indent`
        // stays -1, which is never greater than a parent's, so the loops over deeper lines end.
        for (indent = endOfText; indent == endOfText && lineNumber < lines.size();) {
            const std::string& line = lines[lineNumber++];
            rest = trim(line);
            if (!atLineEnd()) indent = line.find_first_not_of(' ');
            if (indent != endOfText && line[indent] == '\t') fail("indent with blanks, not tabs");
            if (indent > maxDepth) fail("nested too deeply");
        }
    }

    // A `#` opens a comment only where a name or an item in brackets could begin: `tint=#fff`
    // keeps its value, but in `[#fff]` the rest of the line is lost.
    bool atLineEnd() {
        rest = trim(rest);
        return rest.empty() || rest.starts_with('#');
    }

    bool take(char wanted) {
        if (!rest.starts_with(wanted)) return false;
        rest.remove_prefix(1);
        return true;
    }

    void readBelow(TreeNode& parent, int parentIndent) {
        while (indent > parentIndent) {
            const int ownIndent = indent;
            const bool isComponent = take('+');
            rest = trim(rest);
            TreeNode node;
            node.line = lineNumber;
            node.name = readWord(" =");
            readSettings(node);
            // Deeper lines add settings to a component, but components and children to an object.
            // Below `Shop` at 0, `+Panel` at 2 takes `depth=3` at 4, and `Button` at 2 is Shop's
            // child again.
            if (isComponent)
                while (indent > ownIndent) readSettings(node);
            else readBelow(node, ownIndent);
            (isComponent ? parent.components : parent.children).add(std::move(node));
        }
    }

    void readSettings(TreeNode& node) {
        while (!atLineEnd()) {
            auto [name, value] = readPair(0);
            node.settings.add({std::move(name), std::move(value), lineNumber});
        }
        nextLine();
    }

    ValueMap::Entry readPair(int depth) {
        std::string name = readWord(" =,[]{}");
        return {std::move(name), take('=') ? readValue(depth) : Value(true)};
    }

    Value readValue(int depth) {
        Value first = readItem(depth);
        // Commas bind tighter than blanks: `[1,2 3]` holds the list 1,2 and then 3. A blank right
        // after a comma is an error.
        if (!rest.starts_with(',')) return first;
        ValueList items{first};
        while (take(',')) items.add(readItem(depth));
        return items;
    }

    Value readItem(int depth) {
        if (depth > maxDepth) fail("nested too deeply");
        const int firstLine = lineNumber;
        if (take('[')) {
            ValueList items;
            while (!closes(']', firstLine)) items.add(readValue(depth + 1));
            return items;
        }
        if (take('{')) {
            ValueMap members;
            while (!closes('}', firstLine)) {
                auto [name, value] = readPair(depth + 1);
                members[name] = std::move(value);
            }
            return members;
        }
        return readWord(" ,]}");
    }

    /// Brackets may span lines.
    bool closes(char bracket, int firstLine) {
        // This changes `indent` too, so lines in brackets needn't be deeper than their object;
        // `readSettings` moves on to a fresh line afterwards.
        if (atLineEnd()) nextLine();
        if (indent == endOfText) throw Failure{concat("line ", firstLine, ": a ", bracket, " is missing")};
        return take(bracket);
    }

    std::string readWord(std::string_view stops) {
        if (take('"')) return readQuoted();
        const std::string_view word = rest.substr(0, rest.find_first_of(stops));
        // Only quotes can give an empty text.
        if (word.empty()) fail(rest.empty() ? "a value is missing" : concat("\"", rest[0], "\" is out of place"));
        rest.remove_prefix(word.size());
        return std::string(word);
    }

    std::string readQuoted() {
        std::string text;
        while (!take('"')) {
            // A backslash turns `n` into a line break and leaves any other character as it is, so
            // an escaped quotation mark doesn't end the text.
            const bool escaped = take('\\');
            if (rest.empty()) fail("a quotation mark is missing");
            text += escaped && rest[0] == 'n' ? '\n' : rest[0];
            rest.remove_prefix(1);
        }
        return text;
    }

    // `rest` points into these strings, so they must stay unchanged as long as the parser lives.
    const List<std::string> lines;
    int lineNumber = 0;
    int indent = endOfText;
    std::string_view rest;
};

} // namespace

Result<List<TreeNode>> parseTreeText(std::string_view text) { return TreeParser(text).parse(); }

} // namespace engine

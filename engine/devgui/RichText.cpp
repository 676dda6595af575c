#include "engine/devgui/RichText.h"

namespace engine {

namespace {

std::optional<Color> colorNamed(std::string_view name) {
    static const Dictionary<std::string, const char*> named{
        {"white", "#ffffff"}, {"silver", "#c0c0c0"}, {"grey", "#909090"},   {"red", "#ff6058"},
        {"lime", "#00ff00"},  {"cyan", "#00ffff"},   {"yellow", "#ffff00"}, {"orange", "#ffa500"}};
    return Color::fromHex(named.contains(name) ? named.at(name) : name);
}

/// Opens or closes a look on the stack of those that are open. False for what is no tag.
bool applyTag(std::string_view tag, List<TextRun>& looks) {
    if (tag == "/color" || tag == "/size" || tag == "/b" || tag == "/i") {
        if (looks.size() > 1) looks.removeLast();
        return true;
    }
    constexpr float smallest = 4, largest = 100;
    const std::string_view value = tag.substr(tag.find('=') + 1);
    TextRun look = looks.back();
    if (tag == "b") look.bold = true;
    else if (tag.starts_with("color=") && colorNamed(value)) look.color = *colorNamed(value);
    else if (tag.starts_with("size=") && parseInt(value))
        look.fontSize = std::clamp<float>(*parseInt(value), smallest, largest);
    else if (tag != "i") return false;
    looks.add(look);
    return true;
}

} // namespace

List<TextRun> readRichText(std::string_view text, Color color, float fontSize) {
    constexpr std::size_t longestTag = 20;
    List<TextRun> runs, looks{{{}, color, fontSize}};
    std::size_t start = 0;
    for (std::size_t open = text.find('<'); open != text.npos; open = text.find('<', open + 1)) {
        const std::string_view rest = text.substr(open + 1, longestTag);
        const std::size_t length = rest.find('>');
        const TextRun before = looks.back();
        if (length == rest.npos || !applyTag(rest.substr(0, length), looks)) continue;
        if (open > start) runs.add(before).text = text.substr(start, open - start);
        start = open + length + 2;
    }
    if (start < text.size()) runs.add(looks.back()).text = text.substr(start);
    return runs;
}

std::string withoutTags(std::string_view text) {
    std::string plain;
    for (const TextRun& run : readRichText(text, {}, 0)) plain += run.text;
    return plain;
}

} // namespace engine

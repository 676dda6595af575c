#include "game/foundation/text/GUtConfiguration.h"

#include "game/foundation/logging/GUtDebug.h"
#include "game/foundation/text/Utility.h"

namespace GLib {

namespace {

template<class T>
T ConvertedSetting(std::optional<T> converted, std::string_view label, std::string_view text, const char* wanted) {
    if (!converted) throw Fault(concat("The setting ", label, " = ", text, " is not ", wanted, "."));
    return *converted;
}

} // namespace

/// Reads one text into a configuration.
class GUtConfiguration::Reader {
public:
    Reader(GUtConfiguration& target, std::string_view text) : target(target), text(text) {}

    void ReadAll() {
        constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF", whiteSpace = "\t\n\r ";
        if (text.starts_with(byteOrderMark)) position = byteOrderMark.size();
        while (position < text.size()) {
            const char c = text[position++];
            if (whiteSpace.find(c) != whiteSpace.npos) continue;
            if (c == '#') SkipComment();
            else if (inValue) ReadInValue(c);
            else ReadInLabel(c);
        }
        if (inValue) Report(entryStart, concat("the entry ", label, " lacks its ';'"));
    }

private:
    void ReadInLabel(char c) {
        if (c == '[') return ReadHeader();
        if (c != '=') return pending.push_back(c);
        label = toUpper(std::exchange(pending, {}));
        entryStart = position;
        inValue = true;
    }

    void ReadInValue(char c) {
        if (c == '"') pending = TakeUntil("\"\r\n");
        else if (c != ',' && c != ';') pending += c;
        else if (c == ',' || !pending.empty()) target.CurrentBlock()[label].add(std::exchange(pending, {}));
        inValue = c != ';';
    }

    void ReadHeader() {
        const std::size_t start = position;
        const std::string_view inside = TakeUntil({"]\0", 2});
        const std::string name = concat(std::exchange(pending, {}), inside);
        if (text.substr(start + inside.size()).starts_with(']')) return target.SelectBlock(name);
        GUtDebug::Print("GUtConfiguration", "expect ']'");
        Report(start, "a block's name lacks its ']'");
    }

    void SkipComment() {
        pending.clear();
        TakeUntil({"\r\n\0", 3});
    }

    /// Up to one of the `stops`, which is taken too, or to the end.
    std::string_view TakeUntil(std::string_view stops) {
        const std::string_view taken = text.substr(position, text.find_first_of(stops, position) - position);
        position += taken.size() + 1;
        return taken;
    }

    void Report(std::size_t place, std::string_view problem) const {
        logWarning("GUtConfiguration: line ", std::ranges::count(text.substr(0, place), '\n') + 1, ": ", problem, ".");
    }

    GUtConfiguration& target;
    const std::string_view text;
    std::size_t position = 0, entryStart = 0;
    std::string label, pending;
    bool inValue = false;
};

void GUtConfiguration::Empty() {
    m_SubConfig.clear();
    SelectBlock("");
}

void GUtConfiguration::AppendString(std::string_view str) {
    if (str.empty()) return;
    Reader(*this, str).ReadAll();
    SelectBlock("");
}

bool GUtConfiguration::AppendConfig(const GUtConfiguration& config, bool bFileInfoToo, bool bReplaceOld) {
    if (bFileInfoToo) {
        m_sFile = config.m_sFile;
        m_sTextExtName = config.m_sTextExtName;
        m_sBinaryExtName = config.m_sBinaryExtName;
        m_iFileMode = config.m_iFileMode;
    }
    SelectBlock("");
    for (const auto& [name, theirs] : config.m_SubConfig) {
        Block& ours = m_SubConfig[name];
        for (const auto& [label, values] : theirs) {
            if (!bReplaceOld && ours.contains(label))
                throw Fault(concat("The block [", name, "] has the label ", label, " already."));
            ours[label] = values;
        }
    }
    return true;
}

void GUtConfiguration::SelectBlock(std::string_view sBlockName) {
    m_sBlockName = toUpper(sBlockName);
    m_SubConfig.try_emplace(m_sBlockName);
}

List<std::string> GUtConfiguration::GetAllBlockName() const {
    List<std::string> names;
    for (const auto& [name, block] : m_SubConfig) names.add(name);
    return names;
}

bool GUtConfiguration::Get(std::string_view sLabel, std::string& sParam) const {
    const auto entry = CurrentBlock().find(toUpper(sLabel));
    const bool found = entry != CurrentBlock().end() && !entry->second.empty();
    sParam = found ? entry->second.front() : "";
    return found;
}

std::string GUtConfiguration::GetExt(std::string_view sLabel, std::string_view def) const {
    std::string text;
    return Get(sLabel, text) ? text : std::string(def);
}

int GUtConfiguration::GetExt(std::string_view sLabel, int def) const {
    std::string text;
    return Get(sLabel, text) ? ConvertedSetting(parseInt(text), sLabel, text, "a whole number") : def;
}

float GUtConfiguration::GetExt(std::string_view sLabel, float def) const {
    std::string text;
    return Get(sLabel, text) ? ConvertedSetting(parseFloat(replaceAll(text, ",", "")), sLabel, text, "a number") : def;
}

bool GUtConfiguration::GetExt(std::string_view sLabel, bool def) const {
    std::string text;
    return Get(sLabel, text) ? ConvertedSetting(Utility::ParseFlag(text), sLabel, text, "true or false") : def;
}

List<std::string>& GUtConfiguration::GetParams(std::string_view sLabel) {
    const auto entry = CurrentBlock().find(toUpper(sLabel));
    if (entry != CurrentBlock().end()) return entry->second;
    m_NoParams.clear();
    return m_NoParams;
}

void GUtConfiguration::Set(std::string_view sLabel, std::string sParam) {
    const auto [entry, isNew] = CurrentBlock().try_emplace(toUpper(sLabel));
    if (isNew) entry->second.add(std::move(sParam));
    else if (!entry->second.empty()) entry->second.front() = std::move(sParam);
}

std::string GUtConfiguration::Dump() const {
    std::string text;
    for (const auto& [name, block] : m_SubConfig) text += formatText("[{0}]\n", name) + DumpBlock(block);
    return text;
}

std::string GUtConfiguration::DumpBlock(const Block& block) {
    std::string text;
    for (const auto& [label, values] : block) text += concat(label, " = ", join(values, ", "), ";\n");
    return text;
}

} // namespace GLib

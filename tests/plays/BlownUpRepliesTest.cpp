#include "engine/core/Files.h"
#include "game/session/Main.h"
#include "tests/support/LobbyTest.h"

#include <ctime>

namespace {

/// A copy of the k-th kind: what looks like an id or a number of its own is moved on.
Value Varied(const Value& value, int k, std::string_view name = {}) {
    const bool isOwn = name.empty() || toLower(name).ends_with("id") || equalsIgnoringCase(name, "sequence");
    if (value.kind() == Value::Kind::integer) return isOwn ? Value(value.integer() + k) : value;
    if (value.isText()) {
        const std::optional<std::int64_t> number = isOwn ? parseInteger(value.text()) : std::nullopt;
        return number ? Value(concat(*number + k)) : value;
    }
    if (!value.isMap()) return value;
    ValueMap copy;
    for (const auto& [key, member] : value.map()) copy[key] = Varied(member, k, key);
    return copy;
}

/// A reply in which one kind of list has been made very long. A dictionary by number is a list too, and so is one that
/// lies in a text. Lists of the same place in like elements are of one kind, and only the first of them grows.
class BlownUp {
public:
    explicit BlownUp(std::string target = "", int size = 0) : target(std::move(target)), size(size) {}

    Value Copy(const Value& value, const std::string& place = "") {
        if (value.isText()) {
            const std::string& text = value.text();
            if (!text.starts_with('[') && !text.starts_with('{')) return value;
            const Result<Value> inner = parseJson(text);
            return inner ? Value(toJson(Copy(*inner, place))) : value;
        }
        if (value.isList()) return CopyList(value.list(), place + "/*");
        return value.isMap() ? CopyMap(value.map(), place) : value;
    }

    List<std::string> kinds;

private:
    bool IsTarget(const std::string& place) {
        if (kinds.contains(place)) return false;
        kinds.add(place);
        return place == target;
    }

    Value CopyList(const ValueList& list, const std::string& place) {
        const bool grows = !list.empty() && IsTarget(place);
        ValueList copy;
        for (const Value& element : list) copy.add(Copy(element, place));
        for (int k = 1; grows && copy.size() < size; ++k) copy.add(Varied(list[k % list.size()], k));
        return copy;
    }

    Value CopyMap(const ValueMap& map, const std::string& place) {
        const auto isNumber = [](const auto& entry) { return parseInteger(entry.key).has_value(); };
        const bool isByNumber = !map.empty() && std::ranges::all_of(map, isNumber);
        const bool grows = isByNumber && IsTarget(place + "/*");
        ValueMap copy;
        for (const auto& [key, member] : map) copy[key] = Copy(member, concat(place, '/', isByNumber ? "*" : key));
        if (!grows) return copy;
        const auto& [firstKey, first] = *map.begin();
        for (int k = 1; copy.size() < size; ++k) copy[concat(*parseInteger(firstKey) + k)] = Varied(first, k);
        return copy;
    }

    const std::string target;
    const int size;
};

class BlownUpReplies : public LobbyTest {
protected:
    /// Of the login and the way into the lobby, in this process: the server is another.
    double secondsToLobby() {
        const std::clock_t start = std::clock();
        Main::DownloadNecessaryData([] {});
        settle();
        if (dialogTexts().empty()) {
            loadLobbyScene();
            std::ignore = runUntil(isLobbyReady, 10); // not with every reply
            settle();
            frames(30);
        }
        const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
        // What a reader refuses is asked for again, and then comes as it should.
        while (!dialogTexts().empty()) {
            confirmDialog();
            settle();
            frames(30);
        }
        takeErrors();
        return seconds;
    }

    /// With that many entries of the kind in the next reply.
    double secondsWith(int size, const std::string& path, const std::string& kind, const Value& reply) {
        EXPECT_TRUE(writeFile(server.dataFolder() + "/long.json", toJson(BlownUp(kind, size).Copy(reply))));
        server.order(concat("answer ", path, " @long.json"));
        return secondsToLobby();
    }
};

TEST_F(BlownUpReplies, NeverKeepTheClientBusyForLong) {
    constexpr std::string_view prefix = "game/";
    constexpr double mostBytes = 8'000'000, mostEntries = 60'000;
    // They take up to two seconds; a search through the list for each of its entries takes minutes.
    constexpr double patienceSeconds = 15;
    prepare({"veteran", "calendar on", "populate", "guild 1002"});
    const int earlier = server.requests().size();
    reload();
    const ValueList requests = server.requests();
    for (int i = earlier; i < requests.size(); ++i) {
        const std::string path = requests[i]["path"].text();
        if (!path.starts_with(prefix)) continue;
        const std::string action = path.substr(prefix.size());
        const Value reply = server.ask(action, requests[i]["params"].map());
        BlownUp plain;
        plain.Copy(reply);
        for (const std::string& kind : plain.kinds) {
            constexpr int sample = 200;
            const double bytesEach = static_cast<double>(toJson(BlownUp(kind, sample).Copy(reply)).size()) / sample;
            const int size = static_cast<int>(std::min(mostEntries, mostBytes / bytesEach));
            EXPECT_LT(secondsWith(size, action, kind, reply), patienceSeconds) << action << ' ' << kind;
        }
    }
}

} // namespace

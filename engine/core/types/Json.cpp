#include "engine/core/types/Json.h"

#include "engine/core/Format.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace engine {

namespace {

/// Builds a value from the parser's events.
class JsonReader final : public nlohmann::json_sax<nlohmann::json> {
public:
    Value root;
    std::string error;

    bool null() override { return put({}); }
    bool boolean(bool flag) override { return put(flag); }
    bool number_integer(number_integer_t number) override { return put(number); }
    bool number_unsigned(number_unsigned_t number) override {
        return number <= INT64_MAX ? put(number) : put(static_cast<double>(number));
    }
    bool number_float(number_float_t number, const string_t&) override { return put(number); }
    bool string(string_t& text) override { return put(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return enter(ValueMap()); }
    bool start_array(std::size_t) override { return enter(ValueList()); }
    bool end_object() override { return leave(); }
    bool end_array() override { return leave(); }
    bool key(string_t& name) override {
        nextKey = std::move(name);
        return true;
    }
    bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception& failure) override {
        // The library's text starts with its own code and ends with the input, which may hold a secret.
        const std::string_view text = failure.what();
        const std::size_t start = text.find("] ") + 2;
        error = text.substr(start, text.find("; last read") - start);
        return false;
    }

private:
    bool put(Value value) {
        if (open.empty()) root = std::move(value);
        else if (open.back().isList()) open.back().list().add(std::move(value));
        else open.back().map()[nextKey] = std::move(value);
        return true;
    }
    bool enter(const Value& container) {
        put(container);
        open.add(container);
        if (open.size() > deepestJsonNesting) error = "nested too deeply";
        return error.empty();
    }
    bool leave() {
        open.removeLast();
        return true;
    }

    ValueList open;
    std::string nextKey;
};

class JsonWriter {
public:
    explicit JsonWriter(JsonLayout layout) : indented(layout == JsonLayout::indented) {}

    std::string out;

    void write(const Value& value) {
        using enum Value::Kind;
        switch (value.kind()) {
        case none:
        case object: out += "null"; break;
        case flag:
        case integer: out += value.text(); break;
        case number: out += std::isfinite(value.number()) ? value.text() : "null"; break;
        case text: writeText(value.text()); break;
        case list: writeAll('[', value.list(), ']'); break;
        case map: writeAll('{', value.map(), '}'); break;
        }
    }

private:
    void write(const ValueMap::Entry& member) {
        writeText(member.key);
        out += indented ? ": " : ":";
        write(member.value);
    }
    template<class Range> void writeAll(char opening, const Range& items, char closing) {
        out += opening;
        ++depth;
        for (const auto& item : items) {
            if (&item != items.begin()) out += ',';
            breakLine();
            write(item);
        }
        --depth;
        if (!items.empty()) breakLine();
        out += closing;
    }
    void writeText(const std::string& text) {
        out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
    void breakLine() {
        if (indented) out.append("\n").append(2 * depth, ' ');
    }

    const bool indented;
    int depth = 0;
};

} // namespace

bool isJsonNestedTooDeeply(std::string_view text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        if (character == '"') quoted = !quoted;
        else if (quoted) i += character == '\\';
        else if (character == ']' || character == '}') --depth;
        else if ((character == '[' || character == '{') && ++depth > deepestJsonNesting) return true;
    }
    return false;
}

Result<Value> parseJson(std::string_view text) {
    // The library would take it for the end of the text.
    if (text.find('\0') != text.npos) return Failure{"a NUL character is no part of JSON"};
    JsonReader reader;
    if (!nlohmann::json::sax_parse(text, &reader)) return Failure{reader.error};
    return reader.root;
}

std::string toJson(const Value& value, JsonLayout layout) {
    JsonWriter writer(layout);
    writer.write(value);
    return std::move(writer.out);
}

} // namespace engine

#include "engine/assets/Preferences.h"

namespace engine {

namespace {

std::string preferenceFile;
ValueMap preferenceValues;
bool preferencesChanged = false;

void storePreference(std::string_view key, Value value) {
    Value& stored = preferenceValues[key];
    preferencesChanged |= stored != value;
    stored = std::move(value);
}

Result<ValueMap> readPreferences(const std::string& file) {
    const Result<std::string> text = readFile(file);
    if (!text) return Failure{text.error()};
    const Result<Value> values = parseJson(*text);
    if (!values) return Failure{values.error()};
    if (!values->isMap()) return Failure{"it holds no keys"};
    return values->map();
}

} // namespace

void Preferences::open(std::string file) {
    preferenceFile = std::move(file);
    preferenceValues.clear();
    preferencesChanged = false;
    if (!fileExists(preferenceFile)) return;

    const Result<ValueMap> values = readPreferences(preferenceFile);
    if (values) {
        preferenceValues = *values;
        return;
    }
    logError("The preferences in ", preferenceFile, " are broken and start anew: ", values.error());
    std::rename(preferenceFile.c_str(), concat(preferenceFile, ".broken").c_str());
}

bool Preferences::save() {
    if (!preferencesChanged) return true;
    const Result<> written =
        writeFile(preferenceFile, toJson(preferenceValues, JsonLayout::indented), Readers::ownerOnly);
    if (!written) logError("The preferences can't be saved: ", written.error());
    preferencesChanged = !written;
    return static_cast<bool>(written);
}

bool Preferences::has(std::string_view key) { return preferenceValues.contains(key); }

int Preferences::integer(std::string_view key, int fallback) {
    const Value value = preferenceValues.valueOr(key);
    return value.kind() == Value::Kind::integer ? truncateToInt(value.number()) : fallback;
}

float Preferences::number(std::string_view key, float fallback) {
    const Value value = preferenceValues.valueOr(key);
    return value.isNumeric() ? static_cast<float>(value.number()) : fallback;
}

std::string Preferences::text(std::string_view key, std::string_view fallback) {
    const Value value = preferenceValues.valueOr(key);
    return value.isText() ? value.text() : std::string(fallback);
}

void Preferences::setInteger(std::string_view key, int value) { storePreference(key, value); }
void Preferences::setNumber(std::string_view key, float value) { storePreference(key, value); }
void Preferences::setText(std::string_view key, std::string_view value) { storePreference(key, value); }
void Preferences::remove(std::string_view key) { preferencesChanged |= preferenceValues.erase(key); }

void Preferences::removeAll() {
    preferenceValues.clear();
    preferencesChanged = true;
}

} // namespace engine

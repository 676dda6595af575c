/*
 * Holds the preferences as one map in memory, backed by a JSON file and a copy of it.
 * Preferences::open fills the map, the setters change it and raise a flag, and save writes the
 * file on the calling thread when the flag is up, then leaves the copy to a background task. The
 * map, the flag and the task are shared without a lock, so calls must not overlap.
 */
#include "engine/assets/Preferences.h"

#include "engine/core/SafeFile.h"

#include <future>

namespace engine {

namespace {

std::string preferenceFile;
ValueMap preferenceValues;
bool preferencesChanged = false;
std::future<Result<>> runningCopy;

std::string preferenceCopy() { return preferenceFile + ".copy"; }

void finishCopy() {
    if (!runningCopy.valid()) return;
    if (const Result<> copied = runningCopy.get(); !copied) logWarning("No copy of the preferences: ", copied.error());
}

/// On another thread, as the disk may take longer than a frame. A copy that still runs is waited for there.
void startCopy(std::string text) {
    // A wait of zero seconds only asks whether the last copy is done. If so, it is collected here,
    // so that its failure gets logged.
    if (runningCopy.valid() && runningCopy.wait_for(std::chrono::seconds(0)) == std::future_status::ready) finishCopy();
    // The running task moves into the new one, which leaves runningCopy empty. Assigning over a
    // future of std::async that still runs would block this thread until it ends.
    auto copy = [earlier = std::move(runningCopy), file = preferenceCopy(), text = std::move(text)] {
        // Both tasks write the same file, so they must take turns, and the newest text has to land
        // last.
        if (earlier.valid()) earlier.wait();
        return writeFileSafely(file, text, Readers::ownerOnly);
    };
    runningCopy = std::async(std::launch::async, std::move(copy));
}

void storePreference(std::string_view key, Value value) {
    Value& stored = preferenceValues[key];
    // Compared before the move empties value. The |= keeps an earlier change noted when this one
    // stores what was there already.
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
    // The copy may belong to the very file that is opened now, so it has to be complete before it
    // is read below.
    finishCopy();
    preferenceFile = std::move(file);
    preferenceValues.clear();
    preferencesChanged = false;
    // Neither file exists on a first run, which is no error: the map stays empty and nothing is
    // logged.
    if (!fileExists(preferenceFile) && !fileExists(preferenceCopy())) return;

    Result<ValueMap> values = readPreferences(preferenceFile);
    // With the file unreadable or the copy missing, the flag makes the next save write both again,
    // even if no setting changes.
    preferencesChanged = !values || !fileExists(preferenceCopy());
    if (!values) {
        const std::string damage = values.error();
        // Moves the damaged file out of the way before the next save takes its name. If only the
        // copy exists, there is nothing to rename and the copy is read just the same.
        std::rename(preferenceFile.c_str(), concat(preferenceFile, ".broken").c_str());
        values = readPreferences(preferenceCopy());
        logError("The preferences in ", preferenceFile, " are broken and ",
                 values ? "come from their copy: " : "start anew: ", damage);
    }
    if (values) preferenceValues = *values;
}

bool Preferences::save() {
    if (!preferencesChanged) return true;
    std::string text = toJson(preferenceValues, JsonLayout::indented);
    const Result<> written = writeFile(preferenceFile, text, Readers::ownerOnly);
    // The copy starts only after the file itself is written. If that fails, the copy still holds
    // the last good state, and the flag stays up so that the next save tries again.
    if (written) startCopy(std::move(text));
    else logError("The preferences can't be saved: ", written.error());
    preferencesChanged = !written;
    return static_cast<bool>(written);
}

void Preferences::flush() {
    save();
    // Must come after save, which may have started the copy that is waited for here.
    finishCopy();
}

bool Preferences::has(std::string_view key) { return preferenceValues.contains(key); }

int Preferences::integer(std::string_view key, int fallback) {
    const Value value = preferenceValues.valueOr(key);
    // The kind must match exactly: a stored text "5" gives the fallback and isn't converted.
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
// Removing a key that isn't there leaves the flag as it was, so it causes no write.
void Preferences::remove(std::string_view key) { preferencesChanged |= preferenceValues.erase(key); }

void Preferences::removeAll() {
    preferenceValues.clear();
    preferencesChanged = true;
}

} // namespace engine

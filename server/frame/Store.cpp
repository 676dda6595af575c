#include "server/frame/Store.h"

#include "engine/core/SafeFile.h"
#include "server/Inhabitants.h"

namespace server {

namespace {

constexpr std::string_view journalName = "journal";

/// A damaged file is never taken for an empty one, which the next change would write over it.
Result<Value> readDocument(const std::string& file) {
    if (!fileExists(file)) return Value(ValueMap());
    const Result<Value> document = parseJson(*readFile(file));
    if (!document || !document->isMap()) return Failure{concat(file, " is damaged. ", document.error())};
    return document;
}

/// The accounts, and what a person has reached.
bool isIrreplaceable(std::string_view name) {
    constexpr std::string_view ledgers = "ledgers/";
    if (!name.starts_with(ledgers)) return name == "portal";
    return !isInhabitant(parseInt(name.substr(ledgers.size())).value_or(0));
}

std::string readableTextOf(const Value& document) {
    std::string text = toJson(document);
    if (isJsonNestedTooDeeply(text)) throw Fault("The change is nested too deeply to be read again.");
    return text;
}

} // namespace

Store::Store(std::string folder) : folder(std::move(folder)) {
    journal = readOrSetAside(std::string(journalName)).map();
    for (const auto& [name, text] : journal) documents[name] = *parseJson(text.text());
    writeJournalOut();
    for (const std::string& name : storedNames()) documents.tryAdd(name, readOrSetAside(name));
}

List<std::string> Store::storedNames() const {
    List<std::string> names{"portal", "clock"};
    for (const char* kind : {"ledgers/", "replies/", "shared/"})
        for (const std::string& file : listFiles(concat(folder, '/', kind)))
            if (file.ends_with(".json")) names.add(concat(kind, withoutExtension(file)));
    return names;
}

Value Store::readOrSetAside(const std::string& name) {
    const std::string file = fileOf(name);
    const Result<Value> document = readDocument(file);
    if (document) return *document;
    if (isIrreplaceable(name)) throw Fault(document.error());
    logError(document.error(), " It is set aside, and begins anew.");
    std::rename(file.c_str(), concat(file, ".broken").c_str());
    begunAnew = true;
    return ValueMap();
}

Sheet Store::open(const std::string& name) {
    const Value document = read(name);
    if (!originals.contains(name)) originals[name] = document.deepCopy();
    return Sheet(document);
}

const Value& Store::read(const std::string& name) {
    if (!documents.contains(name)) documents[name] = ValueMap();
    return documents.at(name);
}

bool Store::hasChanges() const {
    return std::ranges::any_of(originals,
                               [&](const auto& original) { return original.value != documents.at(original.key); });
}

void Store::commit() {
    ValueMap texts = journal;
    for (const auto& [name, original] : originals)
        if (original != documents.at(name)) texts[name] = readableTextOf(documents.at(name));
    if (texts != journal) {
        if (const Result<> written = writeFileSafely(fileOf(journalName), toJson(texts)); !written)
            throw Fault(written.error());
        journal = texts;
        writeJournalOut();
    }
    originals.clear();
}

void Store::rollBack() {
    for (const auto& [name, original] : originals) documents[name] = original;
    originals.clear();
}

void Store::writeJournalOut() {
    // After a failure the journal stays, and with it the change.
    for (const auto& [name, text] : journal)
        if (const Result<> written = writeFileSafely(fileOf(name), text.text()); !written)
            return logError(written.error());
    if (const Result<> removed = removePath(fileOf(journalName)); !removed) return logError(removed.error());
    journal.clear();
}

} // namespace server

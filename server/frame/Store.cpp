#include "server/frame/Store.h"

namespace server {

namespace {

constexpr std::string_view journalName = "journal";

/// A damaged file is never taken for an empty one, which the next change would write over it.
Value readDocument(const std::string& file) {
    if (!fileExists(file)) return ValueMap();
    const Result<Value> document = parseJson(*readFile(file));
    if (!document || !document->isMap()) throw Fault(concat(file, " is damaged. ", document.error()));
    return *document;
}

std::string readableTextOf(const Value& document) {
    std::string text = toJson(document);
    if (isJsonNestedTooDeeply(text)) throw Fault("The change is nested too deeply to be read again.");
    return text;
}

} // namespace

Store::Store(std::string folder) : folder(std::move(folder)), journal(readDocument(fileOf(journalName)).map()) {
    for (const auto& [name, text] : journal) documents[name] = *parseJson(text.text());
    writeJournalOut();
}

Sheet Store::open(const std::string& name) {
    const Value document = read(name);
    if (!originals.contains(name)) originals[name] = document.deepCopy();
    return Sheet(document);
}

const Value& Store::read(const std::string& name) {
    if (!documents.contains(name)) documents.tryAdd(name, readDocument(fileOf(name)));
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
        if (const Result<> written = writeFile(fileOf(journalName), toJson(texts)); !written)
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
        if (const Result<> written = writeFile(fileOf(name), text.text()); !written) return logError(written.error());
    if (const Result<> removed = removePath(fileOf(journalName)); !removed) return logError(removed.error());
    journal.clear();
}

} // namespace server

#pragma once
#include "server/Sheet.h"

namespace server {

/// Everything that the server keeps: JSON documents by name, each a file of the data folder.
///
/// Changes take effect together or not at all, also when the process is killed or the power fails while it saves: they
/// are first written into one journal, which the next start completes. A file that can't be written raises a `Fault`.
///
/// The start reads all files, and what they hold stays in memory. A damaged one with the accounts or a person's ledger
/// ends it with a `Fault` that names the file. Any other is set aside as "….broken", and begins anew.
///
/// `open` sets a copy of the document aside, by which `commit` sees whether it has changed, and to which `rollBack`
/// returns. The `Dispatcher` calls those two; handlers only open and read, through their `Call`.
class Store {
public:
    explicit Store(std::string folder);

    /// A document to read or change until the next `commit` or `rollBack`. A new one is empty.
    Sheet open(const std::string& name);
    /// A document that isn't going to be changed, without the cost of being able to undo that.
    const Value& read(const std::string& name);

    /// True when a damaged document has begun anew at this start.
    bool hasBegunAnew() const { return begunAnew; }

    bool hasChanges() const;
    void commit();
    void rollBack();

private:
    std::string fileOf(std::string_view name) const { return concat(folder, '/', name, ".json"); }
    List<std::string> storedNames() const;
    Value readOrSetAside(const std::string& name);
    void writeJournalOut();

    const std::string folder;
    ValueMap documents;
    ValueMap originals; ///< of the open documents
    ValueMap journal;   ///< the texts that are committed, but not yet in their own files
    bool begunAnew = false;
};

} // namespace server

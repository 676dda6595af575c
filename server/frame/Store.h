#pragma once
#include "server/Sheet.h"

namespace server {

/// Everything that the server keeps: JSON documents by name, each a file of the data folder.
///
/// Changes take effect together or not at all, also when the process is killed while it saves: they are first written
/// into one journal, which the next start completes. A file that can't be read or written raises a `Fault`.
///
/// A document is read from its file once, and then stays in memory. `open` sets a copy of it aside, by which `commit`
/// sees whether it has changed, and to which `rollBack` returns. The `Dispatcher` calls those two; handlers only open
/// and read, through their `Call`.
class Store {
public:
    explicit Store(std::string folder);

    /// A document to read or change until the next `commit` or `rollBack`. A new one is empty.
    Sheet open(const std::string& name);
    /// A document that isn't going to be changed, without the cost of being able to undo that.
    const Value& read(const std::string& name);

    bool hasChanges() const;
    void commit();
    void rollBack();

private:
    std::string fileOf(std::string_view name) const { return concat(folder, '/', name, ".json"); }
    void writeJournalOut();

    const std::string folder;
    ValueMap documents;
    ValueMap originals; ///< of the open documents
    ValueMap journal;   ///< the texts that are committed, but not yet in their own files
};

} // namespace server

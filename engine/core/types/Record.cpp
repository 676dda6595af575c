#include "engine/core/types/Record.h"

#include "engine/core/types/Describe.h"

namespace engine {

DESCRIBE(Record, ("private"), previousRecord, nextRecord, outsideUses)

namespace {

Record* newestRecord = nullptr;

template<class F> void eachRecordHeldBy(Record& holder, F visit) {
    for (const Member& member : holder.runtimeType().members()) {
        if (!member.isInstanceField()) continue;
        member.type->eachReference(member.placeIn(&holder), [&](const AnyRef& reference) {
            if (auto* held = dynamic_cast<Record*>(reference.bound())) visit(*held);
        });
    }
}

} // namespace

Record::~Record() {
    (previousRecord ? previousRecord->nextRecord : newestRecord) = nextRecord;
    if (nextRecord) nextRecord->previousRecord = previousRecord;
}

void Record::link() noexcept {
    nextRecord = std::exchange(newestRecord, this);
    if (nextRecord) nextRecord->previousRecord = this;
}

int Record::collect() {
    List<Record*> all;
    for (Record* record = newestRecord; record; record = record->nextRecord)
        all.add(record)->outsideUses = record->useCount();
    for (Record* record : all) eachRecordHeldBy(*record, [](Record& held) { --held.outsideUses; });

    List<Record*> inUse = all;
    inUse.removeIf([](const Record* record) { return record->outsideUses == 0; });
    while (!inUse.empty())
        eachRecordHeldBy(*inUse.removeLast(), [&](Record& held) {
            if (held.outsideUses == 0) inUse.add(&held)->outsideUses = 1;
        });

    List<Ref<Record>> unused;
    for (Record* record : all)
        if (record->outsideUses == 0) unused.add(record);
    for (const Ref<Record>& record : unused) clearReferences(*record);
    return unused.size();
}

} // namespace engine

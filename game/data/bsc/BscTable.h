#pragma once
#include "game/data/bsc/BscDataParser.h"
#include "game/data/table/GUtTable.h"

/// The animation events of a container, as a table with a parser of its own.
class BscTable : public GUtTable {
public:
    using GUtTable::GUtTable;

    /// Reads the texts of the object's `TextAssetCollector`, if it has one. False for anything but a scene object.
    bool ParseObject(const Ref<Object>& obj);

    BscDataParser BscData;
};

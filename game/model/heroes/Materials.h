#pragma once
#include "game/data/table/TableRow.h"
#include "game/model/items/Item.h"

/// One item for each row of a material set.
inline List<Ref<Item>> MaterialsOf(const List<TableRow>& rows, std::string_view idLabel, std::string_view countLabel) {
    List<Ref<Item>> materials;
    for (const TableRow& row : rows) materials.add(make<Item>(row.Get(idLabel, ""), row.Get(countLabel, 0)));
    return materials;
}

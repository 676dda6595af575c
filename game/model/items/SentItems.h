#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;
class Item;

/// The two forms in which the server lists rewards.
namespace SentItems {

/// A list of {"AttachmentID", "Amount"}; entries that lack either are passed over.
List<Ref<Item>> FromAttachments(const CJsonValue& list);
/// An object of amounts by item id.
List<Ref<Item>> FromAmounts(const Value& amounts);

/// Adds each item's amount to the sum for its id. No item is changed.
void AddUp(Dictionary<std::string, Ref<Item>>& sums, const List<Ref<Item>>& items);

} // namespace SentItems

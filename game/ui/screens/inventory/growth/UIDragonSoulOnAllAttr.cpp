#include "game/ui/screens/inventory/growth/UIDragonSoulOnAllAttr.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIDragonSoulOnAllAttr, m_lbAttr1, m_lbAttr2, Nothing)

void UIDragonSoulOnAllAttr::SetAttr(const AttributeMap& attributes) {
    const List<std::string> lines = ItemLooks::BonusLines(attributes);
    List<std::string> columns[2];
    for (int i = 0; i < lines.size(); ++i) columns[i % 2].add(lines[i]);
    m_lbAttr1->setText(join(columns[0], "\n"));
    m_lbAttr2->setText(join(columns[1], "\n"));
    Nothing->setActive(lines.empty());
}

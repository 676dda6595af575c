#include "game/ui/screens/heroes/detail/UIHeroDataPreview.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UIHeroDataPreview)

void UIHeroDataPreview::StylePartDot(Sprite& dot) const { dot.setSize({20, 20}); }

#include "game/ui/screens/stages/UIBlock_Level.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UIBlock_Level, StageName, HeroIcon, Block)

void UIBlock_Level::SetLevel(const std::string& itemID, int placeID) {
    CommonData& tables = TheTables();
    // Unfinished: a level lacks its monster's picture and the tap that leads there; a guide that is switched off shows.
    if (tables.IsStageGuide(placeID)) return StageName->setText(tables.getSimpleLevelName(placeID, true));

    StageName->setText(Translations::textOrItself(tables.GetItemDropGuideName(placeID)));
    HeroIcon->setTexture(ReadAssetFile::Load<Texture>("Texture/Icon/" + tables.GetItemDropGuideIcon(placeID)));
    Block->onClick.set({this, [itemID, placeID] { TheWindows().ShowItemDropGuideWindow(placeID, {}, itemID); }});
}

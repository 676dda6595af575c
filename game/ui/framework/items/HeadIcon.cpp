#include "game/ui/framework/items/HeadIcon.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"

DESCRIBE(HeadIcon, TextureCtrl, resoursepath, ("optional"), BossSprite, button, ("private"), IconID, HeroID)

void HeadIcon::Init(std::string_view iconName) {
    TextureCtrl->setTexture(ReadAssetFile::Load<Texture>(concat(resoursepath, iconName)));
}

void HeadIcon::Init(IconType type, int id) {
    CommonData& data = TheTables();
    IconID = id;
    if (type == IconType::Enemy) return Init(data.mMonsterTable.GetValue(id, "Icon", ""));
    HeroID = data.mHeroTable.GetValue(id, "HeroDataMainID", 0);
    Init(data.mHeroTable.GetValue(id, "HeroDataCardIconName", ""));
}

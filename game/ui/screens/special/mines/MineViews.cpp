#include "game/ui/screens/special/mines/MineViews.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/model/heroes/Hero.h"
#include "game/model/special/MineManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"

std::string MineViews::NameOf(const MineWorld& mine) {
    return Translations::text(concat("MineType", static_cast<int>(MineManager::GetMineType(mine.m_iID))));
}

std::string MineViews::CountDownText(int seconds) {
    return formatText("{0:D2} : {1:D2} : {2:D2}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

void MineViews::ShowStone(Picture& stone, int number) {
    stone.setTexture(ReadAssetFile::Load<Texture>(concat("UILocal/Texture/ID_UI_p_s0", number)));
}

void MineViews::ShowMiners(const List<Ref<UIHeroIcon>>& cells, const List<Ref<Hero>>& heroes, bool areOwn) {
    FillRowOf(cells, heroes, [areOwn](UIHeroIcon& cell, const Ref<Hero>& hero) {
        const auto showDetails = [hero, areOwn] {
            using enum ShowWindowParam;
            if (!areOwn) return UIHeroData::ShowStranger(hero);
            if (const auto details = TheWindows().ShowWindow<UIHeroData>(eMask | eHas3DObject))
                details->Init(hero, {}, true, false, true);
        };
        cell.Init(hero, {&cell, showDetails}, UIHeroIcon::Type::eNormal);
    });
}

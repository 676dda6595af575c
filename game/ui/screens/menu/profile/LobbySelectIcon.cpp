#include "game/ui/screens/menu/profile/LobbySelectIcon.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/items/IconGridCtrl.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(LobbySelectIcon, WrapContent, ("private"), Refresh, m_heroIDs)

namespace {

constexpr int portraitsInRow = 4;

} // namespace

void LobbySelectIcon::Initialize() {
    for (const int id : ThePlayer().Heros->GetHeroIDLists())
        if (TheTables().mHeroTable.GetValue(id, "HeroDataMainID", 0) == id) m_heroIDs.add(id);
    WrapContent->ShowEntries((m_heroIDs.size() + portraitsInRow - 1) / portraitsInRow,
                             {this, &LobbySelectIcon::FillRow});
}

int LobbySelectIcon::getHeroID(int heroID) {
    const Ref<Hero> hero = ThePlayer().GetHeroByID(heroID);
    return hero ? hero->SkinID() : heroID;
}

void LobbySelectIcon::FillRow(SceneObject& row, int index) {
    const IconGridCtrl& cells = *row.get<IconGridCtrl>();
    for (int place = index * portraitsInRow;
         const Ref<HeadIcon>& cell : {cells.Icon1, cells.Icon2, cells.Icon3, cells.Icon4}) {
        cell->object().setActive(m_heroIDs.hasIndex(place));
        if (!m_heroIDs.hasIndex(place)) continue;
        const int iconID = getHeroID(m_heroIDs[place++]);
        cell->Init(HeadIcon::IconType::Hero, iconID);
        cell->object().find("Chosen")->setActive(iconID == The<PlayerAvatar>().IcontoInt());
        cell->button->onClick.set({this, [this, iconID] { Choose(iconID); }});
    }
}

void LobbySelectIcon::Choose(int iconID) {
    if (PlayerAvatar& avatar = The<PlayerAvatar>(); avatar.IconHero() != concat(iconID)) {
        const auto takeBack = [earlier = avatar.IconHero(), redraw = Refresh] {
            The<PlayerAvatar>().SetIconHero(earlier);
            if (!redraw.isOrphaned()) redraw.callIfSet();
        };
        avatar.SetIconHero(concat(iconID));
        avatar.SaveIcon({nullptr, takeBack});
        Refresh.callIfSet();
    }
    OnClose();
}

#include "game/model/player/PlayerAvatar.h"

#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/MainPlayer.h"

int PlayerAvatar::IcontoInt() const { return parseInt(iconhero).value_or(0); }

std::string PlayerAvatar::GetIcon() const {
    return GetIconByHeroID(Owner().GetHeroByID(IcontoInt()) ? IcontoInt() : defaultIconHero);
}

std::string PlayerAvatar::GetIconByHeroID(int heroID) {
    return TheTables().mHeroTable.GetValue(heroID, "HeroDataCardIconName", "");
}

void PlayerAvatar::SaveIcon(const Action& undo) {
    ModelRequest("player/saveicon", ValueMap{{"Icon", iconhero}})
        .UndoOnFailure(undo)
        .Send([this] { ShowAvatarInLobby(); }, {});
}

void PlayerAvatar::ShowAvatarInLobby() {
    const Ref<Hero> avatar = Owner().GetHeroByID(IcontoInt());
    if (!Owner().newLobbyTempControl() || !avatar) return;
    if (const Ref<Hero> mainHero = Owner().GetHeroByID(avatar->m_HeroData.m_iDataMainID))
        avatar->m_iNowWing = mainHero->m_iNowWing;
    Notify::AvatarChanged(avatar);
}

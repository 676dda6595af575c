#include "game/ui/screens/store/UIIAP.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/ui/screens/store/gems/UIStore.h"
#include "game/ui/screens/store/gifts/UIGifts.h"
#include "game/ui/screens/store/gifts/UILimitGift.h"

DESCRIBE(UIIAP, m_Gem, m_AddGemButton)

void UIIAP::Initialize() {
    m_UIName = {std::string(UIGifts::Path), std::string(UILimitGift::Path), std::string(UIStore::Path)};
    CUITabWindow::Initialize();
    SetGem();
    ThePlayer().fnUpdateUI += {this, &UIIAP::SetGem};
    m_AddGemButton->onClick += {this, [this] { ShowSubWindow(gems); }};
    m_AddGemButton->object().setActive(CanShowSubWindow(gems));
}

bool UIIAP::CanShowSubWindow(int index) {
    switch (index) {
    case newcomerPack: return NewGuide::Instance()->IsCurNewGuideType(NewGuide::GiftPack);
    case limitedGifts:
        return TheTables().IsVersionEnable(VersionControl::SpecialGift) &&
               ThePlayer().PlayerLevelGiftData->IsShowSpecialGiftBtn();
    case gems: return !TheTables().IsVersionEnable(VersionControl::ReviewIgnore);
    default: return true;
    }
}

void UIIAP::SetGem() { m_Gem->setText(concat(ThePlayer().Gem())); }

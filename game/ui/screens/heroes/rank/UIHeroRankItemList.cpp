#include "game/ui/screens/heroes/rank/UIHeroRankItemList.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/ui/screens/inventory/UIEquipment.h"

DESCRIBE(UIHeroRankItem, m_Title, m_Background, m_Equipment)
DESCRIBE(UIHeroRankItemList, RankItemPanel, RankItemGrid, ShowPanel, HidePanel)

namespace {

struct RankColors {
    int firstRank, lastRank;
    Color title, background;
};

constexpr RankColors rankColors[] = {{2, 3, Color::fromBytes(30, 255, 0), Color::fromBytes(121, 255, 116)},
                                     {4, 6, Color::fromBytes(0, 118, 255), Color::fromBytes(165, 210, 255)},
                                     {7, 11, Color::fromBytes(255, 0, 248), Color::fromBytes(255, 0, 248)},
                                     {12, 12, Color::fromBytes(255, 164, 0), Color::fromBytes(255, 174, 0)}};

} // namespace

void UIHeroRankItem::Init(const Hero& hero, int rank) {
    m_Title->setKey(formatText("UI40{0:D2}", rank));
    for (const RankColors& colors : rankColors) {
        if (rank < colors.firstRank || rank > colors.lastRank) continue;
        m_Title->setColor(colors.title);
        m_Background->setColor(colors.background);
    }

    const HeroEquipment price(hero.m_iHeroID, rank);
    for (int index = 0; index < m_Equipment.size(); ++index) {
        const int itemID = price.m_iItemID[index];
        m_Equipment[index]->SetEquipment(itemID != 0 ? make<Item>(itemID) : nullptr, hero.m_iLevel);
        m_Equipment[index]->SetType(itemID != 0 ? UIEquipment::EType::eHasItem : UIEquipment::EType::eHide);
    }
}

void UIHeroRankItemList::Init(const Hero& hero, int depth) {
    RankItemPanel->setDepth(depth);
    RefreshPanel(hero);
    RankItemPanel->object().get<ScrollView>()->scrollToStart();
}

void UIHeroRankItemList::RefreshPanel(const Hero& hero) {
    RankItemGrid->object().destroyChildren();
    for (int rank = hero.m_iRank; rank <= hero.MaxRank(); ++rank)
        instantiate(UIHeroRankItem::Path, &RankItemGrid->object())->get<UIHeroRankItem>()->Init(hero, rank);
    RankItemGrid->arrange();
}

void UIHeroRankItemList::ShowPanel() { RankItemPanel->object().setActive(true); }

void UIHeroRankItemList::HidePanel() { RankItemPanel->object().setActive(false); }

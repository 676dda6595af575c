#include "game/ui/screens/heroes/parts/UIHeroItemConfirm.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/ui/screens/heroes/parts/PartPowers.h"
#include "game/ui/screens/inventory/UIEquipment.h"

DESCRIBE(UIHeroItemConfirm, NowContent, NewContent, ConfirmButton, CancelButton)

namespace {

void ShowPieceColumn(SceneObject& column, const Ref<Item>& piece, int heroLevel, const PartPowers& rival) {
    column.setActive(piece != nullptr);
    if (!piece) return;
    const Ref<UIEquipment> icon = column.find("Icon")->get<UIEquipment>();
    icon->SetEquipment(piece, heroLevel);
    icon->SetType(UIEquipment::EType::eNormal);
    column.find("Name")->get<Label>()->setText(piece->Name);

    const PartPowers own = PartPowers::Of(piece);
    ShowPartValue(*column.find("Power"), concat(own.total), 0);
    const List<Ref<SceneObject>>& kinds = column.find("Kinds")->children();
    for (int kind = 0; kind < kinds.size(); ++kind)
        ShowPartValue(*kinds[kind], concat(own.byKind[kind]), own.byKind[kind] - rival.byKind[kind]);
}

} // namespace

void UIHeroItemConfirm::PutOn(CUIWindow& window, Hero& hero, int part, const Item& piece, const Action& onWorn) {
    The<PlayerGrowth>().HeroEquipPart(hero.m_listParts[part]->GetItem(), hero.m_iHeroID, part, piece.ID,
                                      window.WhileConnecting(onWorn), hero.Power(), hero.m_iStar, hero.Power());
}

void UIHeroItemConfirm::Init(const Ref<Hero>& hero, int part, const Ref<Item>& worn, const Ref<Item>& piece,
                             const Action& onFinished) {
    ShowPieceColumn(*NowContent, worn, hero->m_iLevel, PartPowers::Of(worn));
    ShowPieceColumn(*NewContent, piece, hero->m_iLevel, PartPowers::Of(worn));
    const Action finish{this, [this, onFinished] {
                            OnClose();
                            onFinished.callIfSet();
                        }};
    ConfirmButton->onClick += {this, [=, this] { PutOn(*this, *hero, part, *piece, finish); }};
    CancelButton->onClick += {this, &UIHeroItemConfirm::OnClose};
}

#include "game/ui/screens/pvp/formation/UIFormationPVPHero.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/heroes/Hero.h"
#include "game/model/pvp/Formation.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/pvp/formation/FormationLooks.h"

DESCRIBE(FormationSupporterView, Head, Power, NoHero)
DESCRIBE(UIFormationPVPHero, _Main_Icon, _Title, _Main_Level, _Main_Name, _Main_Power, Supporters, NoHero_UI, Hero_UI,
         Portrait, SelectBG, CantSelect, ("private"), ui)

void FormationSupporterView::Show(const Ref<Hero>& hero, const Formation& formation) {
    NoHero->setActive(!hero);
    Head->object().setActive(hero != nullptr);
    Power->object().setActive(hero && !formation.isOpponents);
    if (!hero) return;
    HeroViews::ShowHead(*Head, hero->SkinID());
    Power->setText(FillText("UI310014", {{"%power", formation.PowerOf(*hero)}}));
}

void UIFormationPVPHero::Setting(const Ref<Formation>& formation) {
    const Ref<Hero> hero = formation ? formation->mainHero : nullptr;
    NoHero_UI->setActive(!hero);
    Hero_UI->setActive(hero != nullptr);
    if (!hero) return;

    _Title->setText(FormationLooks::TypeName(formation->type));
    _Main_Icon->setSprite(getFormationTypeSpriteName(formation->type));
    HeroViews::ShowPicture(ui, concat(hero->SkinID(), "_B"), *Portrait);
    _Main_Level->setText(FillText("UI20250", {{"%level", hero->m_iLevel}}));
    _Main_Name->setText(hero->ColorNamePlus(true, true));
    _Main_Power->setText(FillText("UI310013", {{"%power", formation->PowerOf(*hero)}}));
    for (int i = 0; i < Supporters.size(); ++i) Supporters[i]->Show(formation->supporters[i], *formation);
}

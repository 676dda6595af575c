#include "game/ui/screens/pvp/formation/FormationDraftSide.h"

#include "engine/widgets/Widgets.h"
#include "game/model/heroes/Hero.h"
#include "game/model/pvp/Formation.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/screens/pvp/formation/UIFormationPVPHero.h"

DESCRIBE(FormationDraftChoice, HeroIcon, FType, Selectlb, Selectsp, SelectspArrow)
DESCRIBE(FormationDraftSide, Name, Guild, Waitlb, Choices, Cards, Turn, Mask, Offer, Slide, ("private"), formations,
         slots, confirmedSlots)

void FormationDraftChoice::Init(const Formation& formation) {
    HeroIcon->Init(HeadIcon::IconType::Hero, formation.mainHero->SkinID());
    FType->setSprite(getFormationTypeSpriteName(formation.type));
}

void FormationDraftChoice::SetState(State state) {
    Selectsp->setActive(state != State::free);
    SelectspArrow->setActive(state == State::free);
    Selectlb->setText(state == State::free ? "" : Translations::text(state == State::chosen ? "UI310053" : "UI310054"));
}

void FormationDraftSide::Init(const std::string& name, const std::string& guild, const List<Ref<Formation>>& offered) {
    Name->setText(name);
    Guild->setText(guild);
    formations = offered;
    for (int i = 0; i < Choices.size(); ++i) {
        Choices[i]->object().setActive(formations.hasIndex(i));
        if (formations.hasIndex(i)) Choices[i]->Init(*formations[i]);
    }
    EndTurn();
}

void FormationDraftSide::BeginTurn(int slotCount) {
    for (int i = 0; i < slotCount; ++i) slots.add(emptySlot);
    Turn->setActive(true);
    Mask->setActive(false);
    Redraw();
}

void FormationDraftSide::EndTurn() {
    slots.removeIf([](int formation) { return formation == emptySlot; });
    confirmedSlots = slots.size();
    Turn->setActive(false);
    Mask->setActive(true);
    Redraw();
}

void FormationDraftSide::Toggle(int formation) {
    const int slot = slots.indexOf(formation);
    if (slot >= confirmedSlots) slots[slot] = emptySlot;
    else if (slot < 0 && NextSlot() >= 0) slots[NextSlot()] = formation;
    Redraw();
}

List<int> FormationDraftSide::FreeFormations() const {
    List<int> free;
    for (int i = 0; i < formations.size(); ++i)
        if (!slots.contains(i)) free.add(i);
    return free;
}

List<Ref<Formation>> FormationDraftSide::Lineup() const {
    List<Ref<Formation>> lineup;
    for (const int formation : slots) lineup.add(formations[formation]);
    return lineup;
}

void FormationDraftSide::Redraw() {
    using enum FormationDraftChoice::State;
    for (int slot = 0; slot < Cards.size(); ++slot) {
        const bool isOpened = slots.hasIndex(slot);
        Cards[slot]->Setting(isOpened && slots[slot] != emptySlot ? formations[slots[slot]] : nullptr);
        Cards[slot]->CantSelect->setActive(!isOpened);
        Cards[slot]->SelectBG->setActive(slot == NextSlot());
    }
    for (int i = 0; i < formations.size(); ++i) {
        const int slot = slots.indexOf(i);
        Choices[i]->SetState(slot < 0 ? free : slot < confirmedSlots ? confirmed : chosen);
    }
}

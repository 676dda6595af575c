#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Formation;
class HeadIcon;
class UIFormationPVPHero;
namespace engine {
class Tween;
}

/// A formation that waits to be placed, by its main hero's head.
class FormationDraftChoice : public Component {
public:
    enum class State { free, chosen, confirmed };

    void Init(const Formation& formation);
    void SetState(State state);

    Ref<HeadIcon> HeroIcon;
    Ref<Sprite> FType;
    Ref<Label> Selectlb;
    Ref<SceneObject> Selectsp, SelectspArrow;

private:
    static const Type description;
};

/// One player's half of the draft: the formations on offer, and the three slots of the battle. A turn opens the next
/// slots; what is placed in them can be taken back until the turn ends. Formations go by their index from 0.
class FormationDraftSide : public Component {
public:
    void Init(const std::string& name, const std::string& guild, const List<Ref<Formation>>& offered);

    void BeginTurn(int slotCount);
    void EndTurn();
    /// The turn has an empty slot, and there is a formation left for it.
    bool CanPlace() const { return NextSlot() >= 0 && !FreeFormations().empty(); }
    /// Places a free formation, or takes back one of this turn.
    void Toggle(int formation);
    List<int> FreeFormations() const;
    int PlacedCount() const { return formations.size() - FreeFormations().size(); }

    /// Between turns: the formations that have been placed, by slot.
    const List<int>& Order() const { return slots; }
    List<Ref<Formation>> Lineup() const;

    Ref<Label> Name, Guild, Waitlb;
    List<Ref<FormationDraftChoice>> Choices;
    List<Ref<UIFormationPVPHero>> Cards;
    /// Shown during its turns, and during the other side's.
    Ref<SceneObject> Turn, Mask;
    /// When the fight starts, the offer goes and the cards slide to the middle.
    Ref<SceneObject> Offer;
    Ref<Tween> Slide;

private:
    static constexpr int emptySlot = -1;
    static const Type description;

    /// The first empty slot of the turn, or -1.
    int NextSlot() const { return slots.indexOf(emptySlot); }
    void Redraw();

    List<Ref<Formation>> formations;
    /// The slots that have been opened so far; the first `confirmedSlots` are those of earlier turns.
    List<int> slots;
    int confirmedSlots = 0;
};

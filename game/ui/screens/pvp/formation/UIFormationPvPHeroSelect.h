#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/ui/framework/CUIWindow.h"

class CJsonValue;
class FormationDraftSide;

/// The draft before a fight. The two sides place their formations into the slots of the battle in turns of one, two,
/// two and one; the lot decides who begins. The opponent isn't there, so this window chooses for it, at random and
/// after pauses. There is no way out but into the battle.
class UIFormationPvPHeroSelect : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationPvPHeroSelect";
    static constexpr int turnSeconds = 30;

    /// From the reply to the search. The player has three formations.
    void Init(const CJsonValue& opponent);
    bool OnUndo() override { return true; }

    bool IsOver() const { return Step > turnCount; }
    bool IsMe() const { return !IsOver() && (Step % 2 == 1) != opponentBegins; }

    Ref<FormationDraftSide> Mine, Theirs;
    Ref<Button> OKBtn;
    Ref<SceneObject> Advice, VS_SFX;

private:
    static constexpr int turnCount = 4;
    static const Type description;

    void update() override;

    FormationDraftSide& ActiveSide() const;
    void BeginNextTurn();
    void onMyHeroClick(int formation);
    Routine ChooseForOpponent(int turn);
    int OpponentsPauseSeconds() const;
    /// Fills what is still empty with the first free formations.
    void FinishTurn();
    Routine goFight();
    void EnterBattle();

    bool opponentBegins = false;
    int Step = 0;     ///< the turn, from 1
    DateTime waitEnd; ///< of the turn, in UTC
};

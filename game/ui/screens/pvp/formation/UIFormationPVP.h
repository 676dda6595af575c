#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/ui/framework/CUIWindow.h"

class CJsonValue;
class FormationGiftSlot;
class UIFormationPVPHero;
namespace engine {
class Tween;
}

/// The search for an opponent, laid over the main screen. It announces a wait, sends the formations when half of it
/// has passed, and opens its doors on the opponent. It can be cancelled until it has sent them.
class FormationSearch : public Component {
public:
    /// `onFound` gets the server's description of the opponent, when that has been shown for a moment.
    void Begin(Callback<void(const CJsonValue& opponent)> onFound);
    bool IsRunning() const { return state != State::idle; }
    /// Does nothing when it is too late.
    void Cancel();

    Ref<Button> search_Cancel_Btn;
    Ref<SceneObject> Searching, Opponent;
    Ref<Label> _enemy_Wait_Time, _enemy_Level_Text, _enemy_Name;
    Ref<Picture> _enemy_Icon;
    List<Ref<Tween>> Doors;

private:
    enum class State { idle, searching, entering, found };
    static const Type description;

    void update() override;
    void whenDisabled() override;

    void enterFight();
    void ShowOpponent(const CJsonValue& opponent);
    Routine HandOver(CJsonValue opponent);
    void End();

    State state = State::idle;
    DateTime startwaittime; ///< UTC
    int waittime = 0;       ///< the seconds that were announced
    Callback<void(const CJsonValue&)> found;
};

/// Formation PvP: the player's group and score, the three formations, the boxes, and the way into a fight.
class UIFormationPVP : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationPVP";

    void Initialize() override;
    /// The entries as the server sends them.
    void SettingUI(const ValueList& log);
    /// Cancels a search or closes the rules before it closes the window.
    bool OnUndo() override;

    Ref<Button> fight_Btn, log_Btn, rule_Btn, rule_Close_Btn, rank_Btn, gift_Btn;
    Ref<SceneObject> rule_UI;
    Ref<FormationSearch> search_UI;
    Ref<Sprite> Rank_Icon;
    Ref<Label> Rank_Name, now_Rank;
    List<Ref<UIFormationPVPHero>> heroinforlist;
    List<Ref<FormationGiftSlot>> giftinforlist;

private:
    static const Type description;

    void BindMenu();
    void setHeroInfor();
    void ChoiceHero(int number);
    void StartSearch();
    void OpenDraft(const CJsonValue& opponent);
};

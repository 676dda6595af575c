#pragma once
#include "game/model/special/ChessBoardManager.h"
#include "game/ui/framework/CUIWindow.h"

class UIHeroIcon;
class UIWrapContent;

/// A hero in the choice for a square: what it would give there, and where it stands now.
class ChessBoardChoiceSlot : public Component {
public:
    void SettingUI(const ChessBoardManager::Candidate& candidate, bool standsHere, const Action& onPick);
    /// Marks the cell if it shows that hero.
    void MarkPick(int heroID) { now_Use->setActive(heroID == _heroID); }

    Ref<UIHeroIcon> heroicon;
    Ref<Label> power_Text, name_Text;
    Ref<Sprite> posIcon;
    Ref<SceneObject> now_Use;

private:
    static const Type description;

    int _heroID = 0;
};

/// Has the player pick the hero for a square, and shows how that would change its bonus.
class UIChessBoardChoice : public CUIWindow {
public:
    using Candidates = List<ChessBoardManager::Candidate>;
    /// Gets the picked hero or 0, and the action that closes this window.
    using ConfirmAction = Callback<void(int heroID, const Action& close)>;
    static constexpr std::string_view Path = "UILocal/Prefabs/ChessBoard/UIChessBoardChoice";

    void Initialize() override;
    void SettingUI(int posID, const Candidates& candidates, const std::string& attrText, const ConfirmAction& confirm);

    void ChoiceHero(int bonus, int heroID);
    void OnConfirmClick();

    Ref<Button> confirm_Btn, cancel_Btn;
    Ref<Label> _main_text, _oriPer_text, _aftPer_text;
    Ref<SceneObject> arrow_go;
    Ref<UIWrapContent> _grid;

private:
    static const Type description;

    ConfirmAction setCallBack;
    int choiceheroID = 0;
    /// What the square gives now, in hundredths.
    int power = 0;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class TableRow;
class UIHeroIcon;

/// The short name of what the square with that row raises.
std::string ChessAttributeName(const TableRow& square);

/// The picture of a square, on the board and in the upgrade window: its piece, name, share and hero.
class ChessSquareFace : public Component {
public:
    /// Draws it as it is at that level, which needn't be the one that it has.
    void Show(int posID, int level);

    /// The player wants another hero here, or none.
    Action onChoose, onTakeOff;

    Ref<Sprite> _BackGround_Icon, _main_Icon;
    Ref<Label> _name_Text, _attribute_Text1, _attribute_Text2, _lock_Text;
    /// One of these is shown: with a hero, empty, locked, or ready to be opened.
    Ref<SceneObject> _hero_UI, _noSet_UI, _lock_UI, _unlock_UI;
    Ref<UIHeroIcon> heroicon;
    Ref<Button> _addHero_Btn, _reset_Btn;

private:
    static const Type description;

    void SetMainSprite(const TableRow& square, int level);
    void SetNameText(const TableRow& square, int level);
    void SetAttrText(const TableRow& square, int level);
    void SetType(int posID, int level);
};

/// A square of the board's window, with all that can be done to it.
class ChessObject : public Component {
public:
    void SettingUI(int _posID);
    int PosID() const { return posID; }
    /// 0 while it is closed.
    int Level() const;

    void OnOpenClick();
    void OnUpgradeClick();
    /// Opens the choice of heroes.
    void Oninput();
    /// The id 0 does nothing. `callback` runs when the server has agreed.
    void OnChoiceHeroClick(int setHero, const Action& callback);
    void OnResetHeroClick();
    /// Has the server bring it to that level; 0 opens it.
    void UpgradeChessBoard(int level);

    /// Whether the player's level allows it to have that level. If not, the player is told.
    bool CheckReach(int level) const;

    Ref<ChessSquareFace> Face;
    Ref<Button> _upgrade_Btn, _open_Btn;
    Ref<SceneObject> cuiHint;

private:
    static const Type description;

    int posID = 0;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class ChessObject;
class EntryList;

/// The chess board: its squares, the buttons that fill and clear them all, and the ways to the relics and the runes.
class UIChessBoard : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ChessBoard/UIChessBoard";

    void Initialize() override;
    /// Marks the red dots as seen, which leaving for the relics or the runes doesn't.
    bool OnUndo() override;

    void SetAllUI();
    void ReleaseAll();
    void EquipAll();

    /// The first is the square 1.
    List<Ref<ChessObject>> objectlist;
    Ref<Button> Relic_Btn, Rune_Btn, _releaseAll_Btn, _equipAll_Btn, _rule_Btn, _total_Btn;
    Ref<SceneObject> my_Hint, RelicHint;

private:
    static const Type description;
};

/// A row of the list of bonuses.
class ChessAttrObject : public Component {
public:
    void SettingUI(const std::string& name, int hundredths);

    Ref<Label> _attr_Name, _attr_parameter;

private:
    static const Type description;
};

/// Lists every attribute that the board can raise, with what it gives now.
class UIChessBoardAdd : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ChessBoard/UIChessBoardAdd";

    void Initialize() override;

    Ref<EntryList> grid;

private:
    static const Type description;
};

/// The board's rules, which are all in its template.
class UIChessRule : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ChessBoard/UIChessRule";

private:
    static const Type description;
};

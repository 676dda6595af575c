#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class SweepReport;

/// One run of a sweep. It grows by a row for every six items.
class RaidsRewardCtrl : public Component {
public:
    Ref<Label> levelCount, getExp, getMoney;
    Ref<Sprite> background;
    Ref<GridLayout> itemgrid;

private:
    static const Type description;
};

/// The last block of a sweep's result: what came on top of the runs, and the buttons.
class RaidsExAdd : public Component {
public:
    Ref<GridLayout> Scrollprent;
    Ref<Button> AgainBtn, OKBtn;

private:
    static const Type description;
};

/// Presents a sweep that the account already has, so closing or skipping it at any moment loses nothing. A block for
/// each run, a stamp and the extras appear one below the other, and each block's items pop in after it.
class UIRaids : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/Raids";

    /// `onAgain` runs once the window has gone, if the player has asked for the same sweep again.
    void setUI(const SweepReport& report, const Action& onAgain);
    /// Shows all at once.
    void _onBreak();

    void Initialize() override;
    bool OnUndo() override;

    Ref<ScrollView> scroll;
    Ref<Button> breakBtn;
    /// Keeps touches off the list until all is shown.
    Ref<SceneObject> Shield;

private:
    static const Type description;

    /// A block, and what pops in after it.
    struct Block {
        Ref<SceneObject> object;
        List<Ref<SceneObject>> pieces;
    };

    /// Below the others, hidden. Its height is that of its widget, and is read when the next is added.
    SceneObject& AddBlock(std::string_view path);
    void AddPiece(SceneObject& piece);
    void AddItemPiece(const Ref<Item>& item, GridLayout& grid);
    void AddRun(int number, const List<Ref<Item>>& items, int exp);
    void AddStamp(int levelID, bool isCave);
    void AddExtras(const List<Ref<Item>>& extras, bool isCave, const Action& onAgain);

    Routine Reveal();
    void ScrollTo(const Block& block);
    void _OnFinished();

    List<Block> m_blocks;
    Vec3 m_listTop;
    int m_iOldLevel = 0, m_iNewLevel = 0;
    Routine m_reveal;
};

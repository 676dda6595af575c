#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/rankings/RankingRows.h"

class EntryList;

/// What the two leaderboard windows share: a column of tabs on the left, and one board on the right.
///
/// The server's menu names the tabs under the keys 1 to 9, and the entries below tab `t`, counted from 0, under
/// 10 × (t + 1) and the following keys. The boards are the player's cached ones; a tab shows its board at once and
/// again when the server has sent it anew.
class RankingWindow : public CUIWindow {
public:
    /// Stands for the tab itself in place of one of its entries.
    static constexpr int wholeTab = -1;

    void Initialize() override;
    bool OnUndo() override;

    /// Selects a tab, lays the column out, and shows the board.
    virtual void MakeLeftBroad(int tab, int sub) = 0;
    /// Asks for a board that isn't cached.
    void MakeRightBroad(const std::string& board);

    List<Ref<Rank_Menu>> OutButton;
    Ref<SceneObject> UI1, UI2; ///< the page of an ordinary board, and that of the best heroes
    Ref<EntryList> WrapContent, WrapContent2;
    Ref<UIBlock_Ranking> selfblock;
    Ref<Label> Hint;

protected:
    using MenuEntry = Dictionary<std::string, std::string>;
    static constexpr Vec3 OutButtonShift{0, -76, 0};

    static const MenuEntry* MenuAt(int key);
    static int KeyOfEntry(int tab, int sub) { return 10 * (tab + 1) + sub; }
    /// Shows, names and places the tab's button; false for a tab that the menu lacks.
    bool PlaceTab(int tab, Vec3 place);
    void DrawBoard();

    virtual int RankCodeOf(int tab) const { return tab + 1; }
    virtual bool HasDetail(const std::string& board) const;
    /// Whether the own row can lead to the rows just ahead of the player.
    virtual bool OffersRivals() const { return false; }

    std::string nowfunctionname; ///< the board on show
    int OutClickBtnNum = -1;     ///< the selected tab
    RankTitles titles;
    bool showTop = true;

private:
    static const Type description;

    void OnTab(int tab);
    void Fetch(int rankCode);
    void MakeRightBroad2();
    void ShowOwnRow();
    void MakeButton(UIBlock_Ranking& block, const Ref<RankBlock>& row);
    void OpenDetail(const RankBlock& row);
    UIBlock_Ranking::Subject Subject() const;
};

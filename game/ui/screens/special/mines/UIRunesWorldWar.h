#pragma once
#include "game/ui/framework/CUIWindow.h"

class WorldMineSlot;

/// The three mines of the world that the player may occupy, fight for or collect. Its openers load them first.
class UIRunesWorldWar : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Runes/UIRunesWorldWar";

    void Initialize() override;
    /// Draws it from the model.
    void Init();

    List<Ref<WorldMineSlot>> worldMineObject;
    Ref<Button> refreshBtn;
    /// The yield so far, the log and the rules.
    Ref<Button> topBtn1, topBtn2, topBtn3;

private:
    static const Type description;

    void SetButtonEvent(int slot);
    /// For a request about a mine. When it fails, another player has most likely been there, so all is loaded anew.
    Completion ThenRedraw();
    void OnRefreshButton();
    Routine timestop();

    bool tooFast = false; ///< the refresh button rests
};

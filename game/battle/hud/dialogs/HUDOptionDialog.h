#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/dialogs/IDialog.h"
#include "game/foundation/Engine.h"

/// The dialog that stops a battle and lists what has been collected in it.
///
/// With both gem labels in its template it is the dialog of a defeat, which pauses the battle itself and sells a
/// revival at the day's price. Without them it is the pause dialog. Either lies below the `HUDLevelOption` and is
/// switched on and off, never made anew; so are the options and the question about giving up, which take its place for
/// a while.
class HUDOptionDialog : public Component, public IDialog {
public:
    /// Goes on with the battle, or buys the revival.
    void OnContinueClick() override;
    void OnGiveUpClick();

    /// The markup for an item's quality.
    static std::string_view GivenColor(int quality);
    /// False when that item has no row yet.
    bool UIGridContainsAndUpdate(std::string_view itemID, int amount);
    void ClearAllChildInDialog();
    void SetContinueTextEnough();
    void SetContinueTextNotEnough();

    Ref<Label> titleLabel, level_name_info, MoneyLabel;
    Ref<Button> ContinueBtn, GiveUpBtn, OptionBtn;
    Ref<GridLayout> uiGrid;
    Ref<engine::ScrollBar> ScrollBar;
    /// A row, with the labels "Name" and "Number".
    Ref<SceneObject> item;
    /// Shown while the list is empty.
    Ref<SceneObject> NothingYet;
    /// The price and the player's gems, with their captions.
    Ref<Label> GemLabelCost, CostLabel, GemLabelCurr, CurrLabel;
    /// Without it, giving up leaves at once.
    Ref<SceneObject> GiveUpDialog;

private:
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override;
    void update() override;

    bool OffersRevival() const;
    void ListCollection();
    void AddRow(const std::string& itemID, int amount);
    void OfferRevival();
    void ShowGems();
    bool CanPay() const;
    void HoldBattle();
    void ResumeBattle();
    void OnRevived();
    void OpenStore();

    Ref<Label> _pContinueText;
    /// In gems; nothing when the price list can't be read.
    std::optional<int> cost;
    unsigned lastTimeGem = 0;
};

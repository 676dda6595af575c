#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;

/// Breaks all relics of the ticked ranks that lie in the bag into dust.
class UIRelicBreak : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicBreak";

    void Initialize() override;
    void onBreak();

    /// Runs when the relics have left the bag and the player has seen the dust.
    Action onChanged;

    /// For the ranks 1 to 4.
    List<Ref<Toggle>> Checks;
    /// Off while the ticks take no relic.
    Ref<Button> oneBreak;

private:
    static const Type description;

    void RefreshButton();
    List<int> TickedRanks() const;
    List<Ref<Item>> TickedStacks() const;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;

/// Advertises the next VIP level as the player enters the lobby.
class UIVIPPost : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIVIPPost";

    void Initialize() override;
    void RefreshUI() override;
    /// Stores whether the player wants to be spared for the rest of the day.
    bool OnUndo() override;

    Ref<Button> ChargeBtn;
    Ref<RowPool> grid;
    Ref<Label> Chargelb, VIPlb;
    Ref<Toggle> toggle;

private:
    static const Type description;
};

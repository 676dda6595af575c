#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// Sells stamina for gems, and lets the player eat the stamina items of the bag.
///
/// An item takes effect at once. The server hears of all that were used together: before a purchase, and when the
/// dialog ends or the app is left.
class BuyStaminaDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIBuyStaminaDialog";

    void Initialize() override;
    void RefreshUI() override;
    /// Has the dialog stay until purchases have brought more than that; without it, it closes after one.
    void SetNeedStamina(int stamina) { m_iNeedStamina = stamina; }

    Ref<Widget> Background;
    Ref<Label> Text, OKText, CancelText;
    Ref<Button> OKBtn, CancelBtn;
    Ref<GridLayout> StaminaItemGrid;
    List<Ref<ItemSlot>> StaminaItems;

private:
    static const Type description;

    void whenPaused(bool) override { ReportItemUses(); }
    void whenQuitting() override { ReportItemUses(); }

    void FitToText();
    void UseItem(int itemID);
    void ReportItemUses() { ReportItemUsesThen({}); }
    void ReportItemUsesThen(const Action& next);
    void Buy();
    void ShowResult(int gain);

    int m_iNeedStamina = -1;
    Dictionary<std::string, int> itemDic; ///< the uses that the server doesn't know of yet
    float m_addedHeight = 0;
};

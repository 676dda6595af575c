#pragma once
#include "game/model/items/ItemSale.h"
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// The second step of a bulk sale: what has been chosen and what it brings, and the button that sells.
class UIItemOnFastSell2 : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnFastSell2";

    void Initialize() override;
    void SetData(const RankChoice& ranks, int level);
    void SellItems();
    bool OnUndo() override;

    /// Runs when it has closed.
    Callback<void(bool isSold)> callback;

    Ref<Label> Label_Ranks, Label_Level, Label_Count, Label_Price;
    /// For what the pieces leave beside coins; kinds beyond the cells aren't shown.
    List<Ref<ItemSlot>> Materials;
    Ref<Button> Btn_OK, Btn_Cancel;

private:
    static const Type description;

    void OnSold(const List<Ref<Item>>& materials);

    BulkSale sale;
    bool issold = false;
};

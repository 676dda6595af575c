#pragma once
#include "game/model/items/ItemSale.h"
#include "game/ui/framework/CUIWindow.h"

/// Lets the player tick ranks and step a level, for a bulk sale or for the furnace. It only hands the choice over:
/// closing it afterwards is up to its opener.
class UIItemOnFastSell : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnFastSell";

    void Initialize() override;
    /// A level below 0 hides the level's row.
    void SetSetting(const RankChoice& ranks, int level);
    /// Words it as a filter instead of a sale.
    void SetSelectLabel();

    Callback<void(const RankChoice& ranks, int level)> m_fnConfirm;

    /// White, green, blue and purple.
    List<Ref<Toggle>> Checks;
    Ref<SceneObject> GO_Level;
    Ref<Label> Title, Label_Title, Label_Level, Label_OK;
    Ref<Button> Btn_left, Btn_right, Btn_OK, Btn_Cancel;

private:
    static const Type description;

    void StepLevel(int by);
    void SetLevel(int level);
    void Confirm();

    int baseselllevel = 0;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;
class UIHeroApproach;

/// Lists the materials that something takes, with those that are short in grey. A tap on one slides in where to get it.
class UIRelicMatApproach : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicMatApproach";

    void Initialize() override;
    /// Each entry's `Amount` is what is needed. A currency may be among them.
    void setMat(const List<Ref<Item>>& itemlist);
    void Init(const List<Ref<Item>>& itemlist) { setMat(itemlist); }
    /// Slides the sources out first, if they are in.
    bool OnUndo() override;

    void OnShowSub() { Slide(true); }
    void OnCloseSub() { Slide(false); }

    Ref<SceneObject> mainPanel, subPanel;
    List<Ref<ItemSlot>> slotList;
    Ref<UIHeroApproach> uiApproach;
    Ref<Label> ChosenName;

private:
    static const Type description;

    void ShowMaterials();
    void onSlot(const Ref<Item>& material);
    void Slide(bool in);

    List<Ref<Item>> materials;
    bool showSub = false;
};

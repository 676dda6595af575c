#pragma once
#include "game/ui/framework/CUIWindow.h"

class Relic;
class RelicCarousel;
class RelicSlot;
class RuneList;
class UIRelicSlot;

/// The rune board: one relic with its four slots, a carousel to choose it from, and the runes of the bag. Whoever opens
/// it has seen to it that the player has a relic.
class UIRelicOnRune : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicOnRune";

    void Initialize() override;
    /// The chosen relic and the filter stay.
    void RefreshAll();
    void SetMainItem(const Ref<Relic>& relic);
    void FullSlot();
    void CombineAll();

    Ref<UIRelicSlot> MainRelic;
    Ref<Label> Lb_RelicName, Lb_RelicAttr, Lb_RelicAttr2;
    /// Each has the children "Lock" and "Note".
    List<Ref<RelicSlot>> RuneSlots;
    Ref<RelicCarousel> Carousel;
    Ref<RuneList> RightScroll;
    /// All runes, and then one kind each.
    List<Ref<Button>> Btn_Menu;
    Ref<Button> Btn_FullSlot, Btn_CombineAll, Btn_Help, ChessBtn, RelicBtn;
    Ref<SceneObject> NoRunes, my_Hint, Relic_Hint;

private:
    static const Type description;

    void MakeLeftSlot(int slot);
    void OpenSlot(int slot);
    /// 0 lists all kinds.
    void ListRunes(int kind);

    Ref<Relic> m_Relic;
    int runeSlottype = 0;
};

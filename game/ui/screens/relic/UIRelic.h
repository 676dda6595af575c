#pragma once
#include "game/ui/framework/CUIWindow.h"

class CUIHint;
class Item;
class Relic;
class UIRelicSlot;

/// The hall of the relics: the eight positions in a ring, and beside them one of four tabs for the chosen one. A tab's
/// panel is made when it is first shown.
class UIRelic : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelic";
    /// In the order of the tabs.
    enum class RType { Equip, Level, Star, RankUP };

    void Initialize() override;
    bool OnUndo() override;
    /// Draws positions, resonance, dust and red dots; not the open tab.
    void Refresh();

    void onEquip() { setUI(RType::Equip); }
    // These do nothing without a relic.
    void onLv(const Ref<Relic>& relic) { ShowTab(RType::Level, relic); }
    void onStar(const Ref<Relic>& relic) { ShowTab(RType::Star, relic); }
    void onRank(const Ref<Relic>& relic) { ShowTab(RType::RankUP, relic); }

    /// Puts the bag's best relic into every position that it improves. Without any, `fn` doesn't run.
    void oneEquip(const Action& fn);
    /// Whether that tab has something that the player can do for the position now.
    static bool HasWork(RType tab, int position);

    void showRelicApproach(int position);
    static void showRelicMatApproach(const List<Ref<Item>>& materials);
    void showRelicInfo(const Ref<Relic>& relic);

    /// Element i shows the position i + 1.
    List<Ref<UIRelicSlot>> relicList;
    List<Ref<Button>> Tabs;
    Ref<SceneObject> RightP, ChessHint;
    Ref<CUIHint> OutHint; ///< lit while that of any position is
    Ref<Button> ChessBtn, RuenBtn, LevelLinkBtn, StarLinkBtn, RuleBtn, AllStatusBtn;
    Ref<Label> LevelLinkLevel, StarLinkLevel, LevelLinkPhase, StarLinkPhase, Dustlb;

private:
    static const Type description;

    void BindButtons();
    void ShowTab(RType tab, const Ref<Relic>& relic);
    void setUI(RType tab);
    void onSlotClick(int position);
    void ShowResonance();
    /// Marks the chosen position, and sets the red dots of all positions and of the tabs.
    void setSelect(int position);

    RType type = RType::Equip;
    /// By tab; nothing until it has been shown.
    List<Ref<SceneObject>> panels = List<Ref<SceneObject>>(4);
    Ref<Relic> NowRelic;
};

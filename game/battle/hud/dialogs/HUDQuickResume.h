#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ZephMainController;

/// While the player's hero waits for its timed revival, a tap on this spends an item and brings it back at once.
/// A player without the item is shown the price in gems, but no revival is sold for them.
class HUDQuickResume : public Component {
public:
    enum class EType { None, Item, Gem, NotEnough };
    static constexpr std::string_view ItemResumeCountKey = "ItemResumeCount", GemResumeCountKey = "GemResumeCount";

    void Init(const Ref<ZephMainController>& battle);
    void OnButtonClick();
    /// Decides what to offer, and shows that.
    void ConditionEType();
    void Refresh();
    void SetUseable(bool value) { useable = value; }
    /// Forgets how many revivals the battle has used.
    static void DeleteSave();

    Ref<Panel> panel;
    Ref<Button> uiButton;
    /// The three faces, and the amounts on the first two.
    Ref<SceneObject> itemInfo, gemInfo, gemNotEnough;
    Ref<Label> itemInfoCostLabel2, gemInfoCostLabel2;
    EType eType = EType::None;

private:
    static const Type description;

    void whenEnabled() override;
    bool HasItems() const;

    Ref<ZephMainController> mainCtrl;
    std::string itemID;
    int resumeItemCost = 0, resumeGemCost = 0, itemResumeCount = 0;
    bool useable = true;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ZephMainController;

/// While the player's hero waits for its timed revival, a tap on this spends an item and brings it back at once.
class HUDQuickResume : public Component {
public:
    enum class EType { None, Item, NotEnough };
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
    /// The two faces, and the amount on the first.
    Ref<SceneObject> itemInfo, itemNotEnough;
    Ref<Label> itemInfoCostLabel2;
    EType eType = EType::None;

private:
    static const Type description;

    void whenEnabled() override;
    bool HasItems() const;

    Ref<ZephMainController> mainCtrl;
    std::string itemID;
    int resumeItemCost = 0;
    bool useable = true;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;

/// Where to get an item: a button for each stage that drops it and each feature that offers it. Put the template
/// "UILocal/Prefabs/Hero/Approach" into a window, and hand it that window's `Hide`.
class UIHeroApproach : public Component {
public:
    /// `onLeave` runs before a stage's window opens; the other features open over the owner. An item without sources
    /// shows its description.
    void Init(const Ref<Item>& item, const Action& onLeave);
    void SetApproachButton(int levelID, SceneObject& button);
    void SetGuideButton(int guideID, SceneObject& button);

    /// Each has the children "Icon" and "Label".
    List<Ref<SceneObject>> ApproachButton;
    Ref<Label> ApproachText;
    Ref<Panel> ParentPanel;

private:
    static const Type description;

    void ShowSource(SceneObject& button, int placeID, std::string_view icon, std::string_view name, const Action& go);
    void GoToCave(int levelID);
    void GoToStage(int levelID);

    Action OnClick;
    Ref<Item> targetItem;
};

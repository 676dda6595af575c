#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The detail window's page with the hero's story, abilities and attributes.
class UIHeroDataDetail : public Component {
public:
    void Init(std::string_view intro, std::string_view ability, std::string_view attr, int depth);
    void SetAttr(std::string_view attr);
    /// Stacks the texts anew, as high as they are now.
    void Resize();
    void ShowPanel();
    void HidePanel();

    Ref<Panel> DetailScrollPanel;
    Ref<TableLayout> Sections;
    Ref<Label> DetailIntroduction, DetailAbility, DetailAttr;
    Ref<SceneObject> AttrTitle; ///< gone while there are no attributes to tell

private:
    static const Type description;
};

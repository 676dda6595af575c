#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A place for a template that many screens share, such as an item's cell; it brings it in as its child.
class UILoadCommon : public Component {
public:
    /// Made on first use; nothing when the path is empty or names no template.
    Ref<SceneObject> goUI();
    void SetGoUI(const Ref<SceneObject>& instance) { go = instance; }
    void Init();

    std::string sUIPath;

private:
    static const Type description;

    void whenCreated() override { Init(); }

    Ref<SceneObject> go; ///< a copy of the holder gets a copy of it, not a second one
};

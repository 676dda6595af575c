#pragma once
#include "game/devtools/gui/GUILayoutExt.h"

/// The inspector's right panel: one object with its pose and its components, all of which can be edited. It reads the
/// live values in every frame, and writes only what the developer has changed.
class ObjectPanel {
public:
    /// Forgets what was unfolded or half done for the object before.
    void Reset();
    /// `showAll` also lists the components' run-time state.
    void Draw(const Ref<SceneObject>& object, bool showAll, int depth);

private:
    void DrawObject(SceneObject& object);
    void DrawTransform(SceneObject& object);
    void DrawComponent(Component& component, bool showAll);
    void DrawChooser(SceneObject& object);
    void DrawLayerDialog(SceneObject& object, int depth);

    GUILayoutExt::ScrollView view;
    bool watchTransform = true;
    /// The unfolded ones, by instance id.
    List<int> watchComponent;
    /// The layer that the object's children may get too, while that is being asked.
    std::optional<int> askedLayer;

    bool addingComponent = false;
    std::string searchComponentText;
    int componentIndex = 0;
    GUILayoutExt::ListBox componentList;
};

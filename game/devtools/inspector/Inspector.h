#pragma once
#include "game/devtools/inspector/Hierarchy.h"
#include "game/devtools/inspector/ObjectPanel.h"
#include "game/foundation/CDaemonOf.h"

/// A window over the running game that shows the scene's objects on the left, and lets the developer edit the selected
/// one on the right. It is off when it is made; the console's "inspector" switches it.
class Inspector : public CDaemonOf<Inspector> {
public:
    static void Switch();

    /// Nothing once the selected object has been destroyed.
    Ref<SceneObject> targetGameObject() const { return selected ? selected : nullptr; }
    void Select(const Ref<SceneObject>& object);

    /// It is folded to its title, and the game can be played.
    bool minimized = false;
    /// No touch reaches the game while it is unfolded, not even between its panels.
    bool lockControl = false;
    bool showAll = false;

private:
    static const Type description;

    void whenCreated() override;
    void drawGui() override;

    /// Answers its lower edge.
    float DrawHeader();
    void FollowSplitter(const Rect& handle);
    DevGui::Window PanelAt(const Rect& area) const;

    Ref<SceneObject> selected;
    Hierarchy hierarchy;
    ObjectPanel objectPanel;
    float backgroundAlpha = 1;
    /// Where the two panels meet, in GUI units.
    float hierarchyWidth = 0;
    bool dragged = false;
};

#pragma once
#include "game/foundation/Engine.h"

/// Counts what is loaded, and lists the names of one kind: F9 and F10 turn to another kind, and F5 goes on in the list.
class MDetected : public Component {
public:
    /// What the last page lists.
    List<Ref<SceneObject>> _pAtlasParentList;
    /// F12 loads this scene, if one is named.
    std::string nextScene;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;
    void drawGui() override;

    List<std::string> NamesOnPage(const List<Ref<Object>>& all) const;

    int page = 0;
    /// The first entry that is listed.
    int Count = 0;
};

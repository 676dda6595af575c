#pragma once
#include "game/devtools/gui/GUILayoutExt.h"

/// The inspector's left panel: the live scene as a tree, or what a search finds in it.
class Hierarchy {
public:
    /// What a search compares: with `All`, "t:" before the word leaves the names out.
    enum class SearchType { All, Name, Type };

    /// The objects whose name holds the word, or that have a component of that type; in any case, and sorted by name.
    static List<Ref<SceneObject>> Find(std::string_view word, SearchType type);

    /// Answers the object that was tapped, or an empty one for a tap below them all. `showAll` also lists the roots
    /// that belong to the game's services.
    std::optional<Ref<SceneObject>> Draw(const Ref<SceneObject>& selected, bool showAll, int depth);
    void ClearSearch();
    /// Unfolds the way to an object.
    void Reveal(const SceneObject& object);

private:
    void DrawSearchRow(int depth);
    void DrawLevel(List<Ref<SceneObject>> objects, int level);
    void DrawName(SceneObject& object);

    /// By instance id.
    List<int> expanded;
    GUILayoutExt::ScrollView view;

    std::string search;
    int searchType = 0;
    GUILayoutExt::ComboBox searchTypeBox;
    List<Ref<SceneObject>> searchResult;
    /// In real time. The scene is searched once a second, and when the question changes.
    double refreshTime = 0;

    // For the length of `Draw`
    Ref<SceneObject> current;
    std::optional<Ref<SceneObject>> tapped;
};

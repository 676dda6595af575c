#pragma once
#include "game/ui/framework/CUIWindow.h"

class HeadIcon;
class NationalWarsPlace;

/// A place's marker on the map of its area.
class UINationalWarsPlayerIcon : public Component {
public:
    void SetPlayer(const NationalWarsPlace& place);

    Ref<Button> flagButton;
    Ref<Picture> flagSprite;
    Ref<HeadIcon> iconTexture;
    Ref<Label> nameLabel, placeNameLabel;

private:
    static const Type description;
};

/// The map of one area. A tap on a free place occupies it, and one on a held place shows its defenders.
class UINationalWarsPlace : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/NationalWars/UINationalWarsPlace";

    /// `onChanged` runs as the window closes, if a place may have changed hands since.
    void Init(int areaNum, const Action& onChanged);
    void RefreshUI() override { SetPlace(); }

    Ref<Label> Title;
    /// Gets the area's template, with a marker for each of its places.
    Ref<SceneObject> Map;

private:
    static const Type description;

    void SetPlace();
    void SetPlaceButton(int placeID);
    void Occupy(const Ref<NationalWarsPlace>& place);
    void ShowChange();
    /// For a request that has failed: another player has most likely been there.
    Completion::FailureHandler Reload();

    int areaNum = 0;
    List<Ref<UINationalWarsPlayerIcon>> markers;
    bool isNeedRefresh = false;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

/// An entry of the list of chapters.
class SelectBtn : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/LevelSelectBtn";

    Ref<Button> button;
    Ref<Label> label, Region;
    int StageID = 0;

private:
    static const Type description;
};

/// The list of the chapters that the player has reached. The map fills it.
class UISelectLevel : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UISelectLevel";

    /// A tap on the entry runs `onChosen`, and closes the list.
    void AddChapter(int stageID, const std::string& caption, const Action& onChosen);

    Ref<GridLayout> Chose;
    Ref<ScrollView> scrollPanel;

private:
    static const Type description;
};

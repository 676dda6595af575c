#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;

/// A level of the lanes' story: cleared, playable or locked.
class UIBattleAramSlot : public Component {
public:
    void SettingsUI(int levelID);

    Ref<SceneObject> _main_Icon, _Normal_UI, _Clear_UI, _Limit_UI;
    Ref<Label> _Level_Name, _Limit_Label;

private:
    static const Type description;

    void ChooseTeam() const;

    int _levelID = 0;
    Ref<SceneObject> picture;
};

/// Lists those levels.
class UIAramStoryMode : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIAramStoryMode";

    void Initialize() override;

    Ref<ScrollView> scrollview;
    Ref<RowPool> _grid;

private:
    static const Type description;
};

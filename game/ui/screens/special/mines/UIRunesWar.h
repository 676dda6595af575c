#pragma once
#include "game/ui/framework/CUIWindow.h"

class UIHeroIcon;

/// The player's own mine: it is idle, a team is at work in it, or its yield waits to be collected.
class UIRunesWar : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Runes/UIRunesWar";
    enum class MineState { eEmpty = 1, eUsing, eEnd };

    void Initialize() override;
    void Refresh();

    /// What is shown in each of the three states.
    Ref<SceneObject> SingleState1, SingleState2, SingleState3;
    Ref<Button> SingleDoBtn;
    Ref<Label> btnTextLable, btnTimeLable;
    Ref<Picture> stoneTexture;
    /// The yield so far, the defence record and the rules.
    Ref<Button> topBtn1, topBtn2, topBtn3;
    List<Ref<UIHeroIcon>> _HeroList;

private:
    static const Type description;

    void update() override;
    void SingleBtn();

    MineState m_State = MineState::eEmpty;
};

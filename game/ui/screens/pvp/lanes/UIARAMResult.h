#pragma once
#include "game/model/battle/AramResults.h"
#include "game/ui/framework/CUIWindow.h"

class UIHeroIcon;
namespace engine {
class ClipPlayer;
}

/// A hero's kills and deaths.
class UIARAMCharScore : public Component {
public:
    /// Without a hero the row is hidden.
    void Init(const ARAMRecord& record);

    Ref<UIHeroIcon> m_Icon;
    Ref<Label> m_HeroName, m_KillCount, m_DeadCount;

private:
    static const Type description;
};

/// One side's panel.
class UIARAMPlayerResult : public Component {
public:
    void Init(bool win, const ARAMPlayerRecord& record);

    Ref<SceneObject> m_Victory, m_Defeat;
    Ref<Label> m_Score;
    List<Ref<UIARAMCharScore>> Rows;

private:
    static const Type description;
};

/// Closes a battle in the lanes: the player's side on the left, the enemy's on the right, and the points won or lost.
class UIARAMResult : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIARAMResult";

    /// `onFinished` runs in place of closing.
    void Init(bool win, int scoreChange, const ARAMPlayerRecord& own, const ARAMPlayerRecord& enemy,
              const Action& onFinished);
    bool OnUndo() override;
    /// Takes the window below with it.
    void OnClose() override;

    Ref<Label> m_Score;
    Ref<UIARAMPlayerResult> m_LeftResult, m_RightResult;
    Ref<Button> m_CloseButton, m_ShareButton;
    Ref<ClipPlayer> Sides;

private:
    static const Type description;

    void WriteShareLabel();
    void ShowShareButton(bool show);

    Action fnFinished;
};

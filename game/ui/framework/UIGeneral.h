#pragma once
#include "game/ui/framework/controls/UIButtonMessageEx.h"

class DoubleClickPreventer;

/// The events of a button that `UIGeneral::AddUIButtonMessage` can bind.
enum class UIEvent {
    onHoverOver,
    onHoverOut,
    onPress,
    onRelease,
    onSelect,
    onDeselect,
    onClick,
    onDoubleClick,
    onDragOver,
    onDragOut,
};

/// The house's colours and sounds, and helpers for screens that build their buttons in code.
class UIGeneral {
public:
    static constexpr Color ContentColor = Color::fromBytes(130, 207, 255), ContentTitleColor = Color::white;
    static constexpr Color TitleColor = Color::fromBytes(214, 230, 255), SubTitleColor = Color::fromBytes(236, 210, 39);
    static constexpr Color SkillInfoColor = Color::fromBytes(125, 273, 244);
    static constexpr Color WarningColor = Color::fromBytes(254, 1, 3), ValueableColor = Color::fromBytes(23, 115, 44);
    static constexpr Color RemoveColor{253 / 255.f, 253 / 255.f, 2.75f};
    static constexpr Color ButtonColor = Color::fromBytes(162, 244, 254), NormalBtnColor = Color::white;
    static constexpr Color RewardInfoColor = Color::fromBytes(141, 187, 159);
    static constexpr Color InputInfoColor = Color::fromBytes(253, 241, 137);
    static constexpr Color InputConfirmColor = Color::fromBytes(141, 141, 141);
    static constexpr Color UsingLabelColor{1, 0.4f, 0};

    static constexpr std::string_view SoundAgree = "Sound/UI/UI_agree", SoundCancel = "Sound/UI/UI_cancel",
                                      SoundQuest = "Sound/UI/UI_quest";

    // Each of these takes the place of what the button had of its kind.

    /// Raises a `Fault` when `target` has no such described operation.
    static SceneObject& AddUIButtonMessage(SceneObject& button, Component& target, std::string_view functionName,
                                           UIEvent e);
    static SceneObject& AddUIButtonMessageEx(SceneObject& button, const Ref<SceneObject>& msgTarget,
                                             std::string functionName, UIButtonMessageEx::Trigger trigger);
    static Ref<DoubleClickPreventer> AddDoubleClickPreventer(SceneObject& button);
    /// The sound may be named with its folder, as those above are.
    static SceneObject& AddUIButtonSoundPlayer(SceneObject& button, std::string_view clipName);

    /// A black outline, 1 and 2 wide; nothing without a label.
    static void AddNomalContentOutline(const Ref<SceneObject>& labelObj);
    static void AddCardBtnContentOutline(const Ref<SceneObject>& labelObj);

    /// Turns each "<$t>" into the next place for `formatText`, and "<br>" into a line break.
    static std::string FormatString(std::string_view s);
    /// The same for the text whose key is that number.
    static std::string FormatString(int i);
};

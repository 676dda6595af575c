#pragma once
#include "game/ui/framework/CUIWindow.h"

enum class HelpType { none, Lose, PowerNotEnough };

/// Five ways to grow stronger, each with a button that leads there. It is shown after a lost battle, and before one
/// with too weak a team, unless the player has asked for quiet today.
class UIHelper : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Helper/UIHelper";
    /// The box was ticked on the device's present date.
    static bool IsSilencedToday();
    static std::string getAlertString(std::string_view feature);

    /// After a lost battle there is nothing to go on with.
    void SetType(HelpType type);
    void OnHeroeBtn();

    void Initialize() override;
    bool OnUndo() override;

    /// The go button runs it, and leaves the closing to it.
    Action nextAction;
    /// Runs after the close button or the back key.
    Action backAction;

    Ref<Button> btn_GradeUp, btn_StarUp, btn_SkillUp, btn_EquipUp, btn_VIPUp, Btn_Go, Btn_Check;
    Ref<Sprite> Sp_Check;
    Ref<Label> Lb_Go, Lb_NotEnough;

private:
    static const Type description;

    /// The button of a feature that is still closed looks locked, and tells when that opens.
    void BindTip(Button& tip, std::string_view feature, const Action& go);
    void ToggleCheck();

    bool ShowCheck = false;
};

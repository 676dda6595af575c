#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/dialogs/IDialog.h"
#include "game/foundation/Engine.h"

/// The menu of the battles that can't be paused: the rune mine and the formation duels.
class HUDRunePauseDialog : public Component, public IDialog {
public:
    void SetOptionBtnClick(const Action& action);
    void SetQuitBtnClick(const Action& action);
    /// The pause key does the same.
    void SetBackBtnClick(const Action& action);
    void OnContinueClick() override { onBack.callIfSet(); }

    Ref<Button> optionBtn, quitBtn, backBtn;

private:
    static const Type description;

    void update() override;

    Action onBack;
};

#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Shows the bought and the free gems apart, and leads to the window that recovers an unfinished purchase.
class IapRecordsDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/IapRecordsDialog";

    void Initialize() override;
    void RefreshUI() override;

    Ref<Label> Lb_GemNum, Lb_GemFreeNum;
    Ref<Button> Btn_Probability, Btn_Recovery;

private:
    static const Type description;

    static void Recover();
};

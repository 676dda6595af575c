#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ActivityQuest;
class RowPool;

/// The row of an activity's quest.
class ActivityQuestSlot : public Component {
public:
    /// `onButton` collects the reward or leads to the quest's feature, whichever the button offers.
    void Init(const ActivityQuest& quest, const Action& onButton);

    /// "From VIP 3: double". Empty for a rate that has no text.
    static std::string getVipString(int vip, int rate);
    /// The caption of the button that collects a reward at that rate.
    static std::string getRateBtnString(int rate);

    Ref<RowPool> m_grid;
    Ref<Label> m_content, m_value, m_btnLabel, notBtnLabel, Vip, VipChargelb;
    Ref<Button> m_btn, VipChargeBtn;
    Color m_closeColor = Color::fromBytes(0, 255, 23), m_notFullTargetColor = Color::fromBytes(0, 234, 255);
    std::string getBtnSprite = "ID_button_p01", goBtnSprite = "ID_button_p03";

private:
    static const Type description;

    void OpenStore();
};

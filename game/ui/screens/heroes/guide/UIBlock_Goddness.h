#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/ui/screens/heroes/guide/GrowthRating.h"

/// A row of either window of the power-up guide, which fills it.
class UIBlock_Goddness : public Component {
public:
    eGoddnessType m_eType = eGoddnessType::UnKnown;
    eGoddnessStage m_eStage = eGoddnessStage::NotOpen;

    Ref<Label> m_lbTip, m_lbBtn;
    Ref<Label> m_lbTitle; ///< a row of advice has none
    Ref<Button> m_btn_Go;

private:
    static const Type description;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CJsonValue;
class CUIWindow;

/// The hall's two panels about respect. Paying it to a member brings the player stamina, and being paid it brings
/// coins.
class GuildRespect : public Component {
public:
    /// Shows the three ways of paying it to that member.
    void Choose(std::int64_t accountID);
    /// `state` is the number of a `RespectKind`.
    void RespectClick(int state);
    void ShowIncome();
    /// How often the player may still pay it today, beside the income.
    void ShowUsesLeft();
    /// False when neither was on show.
    bool HidePanels();

    Ref<CUIWindow> hall;
    Ref<SceneObject> _respect_Use, _respect_Gain;
    /// For each kind, with the children "Title", "Gain", "Price" and "PayBtn".
    List<Ref<SceneObject>> Kinds;
    Ref<Label> _respect_Gain_Explain, _respect_Gain_Gain;
    Ref<Button> _respect_Close_Btn, _respect_Gain_Btn, _respect_Gain_Close_Btn;

private:
    static const Type description;

    void whenStarted() override;
    bool CanPay(int state) const;
    void ReadIncome(const CJsonValue& reply);
    void Collect();

    std::int64_t _respectid = 0;
};

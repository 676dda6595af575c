#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/special/Holding.h"
#include "game/ui/framework/ShowWindowParam.h"

class MineWorld;
class NationalWarsPlace;
class PlayerPlate;

// What the windows of the mines and of the national wars have in common.

/// A row of either mode's log.
class HoldingLogSlot : public Component {
public:
    Ref<PlayerPlate> Opponent;
    Ref<Sprite> winSprite;
    Ref<Label> whereLabel, timeLabel;

protected:
    void Show(const Holding::Log& fight, const std::string& where);

private:
    static const Type description;
};

namespace HoldingViews {

/// These open the formation screen. `onChosen` runs when the team has been saved.
void ChooseTeam(int team, const Action& onChosen);
void ChooseAttackers(const MineWorld& mine, const Action& onChosen);
void ChooseAttackers(const NationalWarsPlace& place, const Action& onChosen);

} // namespace HoldingViews

#pragma once
#include "game/battle/session/rules/Manager.h"

namespace FightingBehavior {

/// The rules of the story's levels: the last monster wins them, the clock may lose them, and a fallen team is offered
/// a revival.
class Default : public Manager {
protected:
    void BindMethods() override;

private:
    static const Type description;

    void Win();
    void TimeOut();
    void OnTeamFallen() const;
};

/// Like the story's, but a fallen team loses at once. In one stage the team defends a nexus, and loses with it.
class Festival : public Default {
    static const Type description;

    void BindMethods() override;
    void onICtrlDead(const Ref<IController>& acter, const Ref<IController>& beActer);
    void onPCAllDead(const Ref<PCController>& lastHero);
    void NexusCameraDisplay(const Ref<IController>& destroyer, const Ref<DObjectController>& nexus);
    Routine IELose(Ref<DObjectController> nexus);
};

} // namespace FightingBehavior

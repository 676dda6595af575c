#include "game/netplay/older/PvpMessageReceiver.h"

#include "engine/net/peers/NetworkView.h"
#include "game/foundation/CDaemon.h"

DESCRIBE(PvpMessageReceiver, DidAttackSkill, DidFeverSkill, DidFever0Skill, DidMusoSkill, DidMusoOutStage, DidDodge,
         DidEmo, DidOutStage, DidInStage, DidRevive, OnDead, OnBreakShield, OnResumeShield, PlayAttack, SyncActive,
         SyncPosition, ("optional"), syncObj)

void PvpMessageReceiver::SendSyncMessage(const std::string& methodName, const ValueList& arguments) {
    const Ref<NetworkView> view = syncObj ? syncObj->get<NetworkView>() : nullptr;
    if (!view || !view->isMine()) return;
    const auto send = [this, view, methodName, json = toJson(arguments)] {
        if (view)
            view->call("SendSyncMessage", CallMode::others, methodName, object().position(), object().forward(), json);
    };
    CDaemon::CallAfterOneFrame({this, send});
}

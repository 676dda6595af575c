#include "game/ui/framework/routing/EndlessEntry.h"

#include "game/net/CUIWebService.h"
#include "game/session/Prompts.h"

void AskForEndlessDungeon(const Action& onOpen) {
    const auto read = [onOpen](const WebService::CWebServiceResult& reply) {
        const std::string state = reply.jsonValue().Get("State", "");
        if (state == "OK") onOpen();
        else Alert(state == "Error" ? "Ranking Error" : "Error");
    };
    CUIWebService::Send("fighting/endlessinstanceinit", ValueMap(), {nullptr, read});
}

#include "game/model/heroes/RelicRecord.h"
#include "game/model/player/ModelRequest.h"

void RelicRecord::LoadRelic(const Completion& fn) {
    const auto read = [this](const CJsonValue& reply) -> Result<> {
        if (!reply.Contains("record")) return ModelRequest::Lacks("the relics");
        SetRecord(reply["record"]);
        return {};
    };
    ModelRequest::Loader("relic/loadRelic", ModelRequest::noBody).Send(read, fn);
}

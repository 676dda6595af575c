#include "game/model/player/FetterManager.h"
#include "game/model/player/ModelRequest.h"

void FetterManager::Load(const Completion& onFinish) { Load(ModelRequest::LoadingText(), onFinish); }

void FetterManager::Load(const std::string& connectText, const Completion& onFinish) {
    const auto read = [this](const CJsonValue& reply) { FetterRecord = ParseRecord(reply.Root()); };
    ModelRequest("player/getfetterdata").WithText(connectText).Send(read, onFinish);
}

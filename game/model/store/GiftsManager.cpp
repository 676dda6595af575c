#include "game/model/store/GiftsManager.h"

#include "engine/assets/Preferences.h"
#include "engine/core/Sorting.h"
#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/Main.h"

Gift::Gift(const CJsonValue& entry)
    : Index(entry.Get<int>("Index")), Name(entry.Get("Name", "")), Price(entry.Get<int>("Price")) {}

void GiftsManager::LoadGift(const Completion& done) { LoadGift(ModelRequest::LoadingText(), done); }

void GiftsManager::LoadGift(const std::string& connectText, const Completion& done) {
    ModelRequest("gifts/getgift", ValueMap{{"language", Translations::language()}})
        .WithText(connectText)
        .ReconnectIf(done != nullptr)
        .Send(this, &GiftsManager::Read, done);
}

void GiftsManager::CheckPrivilegeHint() {
    MainPlayer& player = ThePlayer();
    if (!player.Initialized() || !player.IsSigninLoaded()) return;

    const std::string seenKey = "ShowVIPGiftHint" + Main::PlayerUniqueLabel();
    if (player.FirstLogin() == 0 || !Preferences::has(seenKey)) Preferences::setText(seenKey, "0");
    auto& packs = TheTables().mVIPGiftPackTable;
    const auto waits = [&](int id) {
        return Gift_record.valueOr(id) <= 0 && player.VIP() >= packs.GetValue(id, "VIPRequest", 0);
    };
    if (Preferences::text(seenKey) == "0" && packs.GetIDList().findIf(waits)) player.isPrivilegeHint = true;
    Badges::Refresh(HintType::ePrivilege);
}

void GiftsManager::Read(const CJsonValue& reply) {
    Gift_record.clear();
    for (const CJsonValue& bought : reply.Entries("Record"))
        Gift_record[bought.Get<int>("GiftID")] = bought.Get<int>("Count");
    GiftList = reply.Records<Gift>("Gifts");
    sortStably(GiftList, [](const Ref<Gift>& a, const Ref<Gift>& b) { return a->Index > b->Index; });
    CheckPrivilegeHint();
}

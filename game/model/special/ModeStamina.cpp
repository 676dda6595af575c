#include "game/model/special/ModeStamina.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/Prompts.h"

const ModeStamina ModeStamina::worldBoss{false}, ModeStamina::nationalWars{true};

int ModeStamina::SecondsToNextPoint() const {
    return isNationalWars ? ThePlayer().NationalWarsStaminaCountDown() : ThePlayer().BossStaminaCountDown();
}

int ModeStamina::SecondsToFull() const {
    return isNationalWars ? ThePlayer().AllNationalWarsStaminaCountDown() : ThePlayer().AllBossStaminaCountDown();
}

std::string ModeStamina::AllowanceService() const {
    return isNationalWars ? "NationalWarsStaminaRecoveryTime" : "BossStaminaRecoveryTime";
}

int ModeStamina::Allowance() const { return ThePlayer().GetVIPService(AllowanceService()); }

int& ModeStamina::PurchaseCounter() const {
    return isNationalWars ? ThePlayer().nationalWars_stamina_recovery_count : ThePlayer().boss_stamina_recovery_count;
}

int ModeStamina::PurchasesToday() const { return PurchaseCounter(); }

int ModeStamina::Price() const {
    if (!isNationalWars) return TheTables().GetSettingInt("BuyBossStaminaCost");
    const List<int> prices = TheTables().GetSettingList("BuyNationalWarsStaminaCost");
    return prices.empty() ? 0 : prices[std::min(PurchasesToday(), prices.size() - 1)];
}

int ModeStamina::Gain() const {
    return isNationalWars ? ThePlayer().AddNationalWarsStamina() : TheTables().GetSettingInt("BuyBossStaminaValue");
}

bool ModeStamina::CheckRoom() const {
    if (isNationalWars) return ThePlayer().CheckNationalWarsStamina();
    const bool hasRoom = ThePlayer().CheckBossStamina(Gain(), false);
    if (!hasRoom) Alert(Translations::text("UI321036"));
    return hasRoom;
}

void ModeStamina::Buy(const Completion& done) const {
    const auto read = [this](const CJsonValue& reply) -> Result<> {
        if (!reply.Contains("count")) return ModelRequest::Lacks("the count of purchases");
        Read(reply);
        PurchaseCounter() = reply.Get<int>("count");
        ThePlayer().ReadGems(reply);
        ThePlayer().fnUpdateBossUI();
        ThePlayer().fnUpdateUI();
        return {};
    };
    ModelRequest(isNationalWars ? "player/buynationalwarsstamina" : "player/buybossstamina").Send(read, done);
}

void ModeStamina::Read(const CJsonValue& reply) const {
    const std::string amount = isNationalWars ? "nationalWars_stamina" : "boss_stamina", timer = amount + "_time";
    if (!reply.Contains(amount) || !reply.Contains(timer)) return;
    if (isNationalWars) ThePlayer().SetNationalStamina(reply.Get<unsigned>(amount), reply.Get<int>(timer));
    else ThePlayer().SetBossStamina(reply.Get<unsigned>(amount), reply.Get<int>(timer));
}

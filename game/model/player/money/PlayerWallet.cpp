#include "game/model/player/money/PlayerWallet.h"

#include "game/model/Feedback.h"
#include "game/model/player/MainPlayer.h"
#include "game/net/CJsonValue.h"
#include "game/rules/QuestRules.h"

namespace {

bool IsMoneySlot(EMoney slot) { return slot >= EMoney::eCoin && slot < EMoney::eCount; }

unsigned ToBalance(std::int64_t amount) {
    return static_cast<unsigned>(std::clamp<std::int64_t>(amount, 0, UINT32_MAX));
}

} // namespace

unsigned PlayerWallet::GetMoney(EMoney slot) const { return IsMoneySlot(slot) ? m_iMoney[static_cast<int>(slot)] : 0; }

void PlayerWallet::SetMoney(EMoney slot, unsigned amount) {
    const std::int64_t change = std::int64_t{amount} - GetMoney(slot);
    if (!IsMoneySlot(slot) || change == 0) return;
    // Reported first: a badge that saw the new balance before the report would count a gain twice.
    const int size = truncateToInt(std::abs(change));
    if (change < 0) ReportSpending(slot, size);
    else ReportGain(slot, size);
    m_iMoney[static_cast<int>(slot)] = amount;
    Badges::Announce(UpdateHintType::eCurrency);
}

void PlayerWallet::AddMoney(EMoney slot, std::int64_t amount) { SetMoney(slot, ToBalance(GetMoney(slot) + amount)); }

void PlayerWallet::SpendGems(std::int64_t amount) {
    const std::int64_t free = std::min<std::int64_t>(amount, GetMoney(EMoney::eGemfree));
    SpendMoney(EMoney::eGemfree, free);
    SpendMoney(EMoney::eGem, amount - free);
}

int PlayerWallet::MoneyTypetoTable(EMoney slot) { return IsMoneySlot(slot) ? RuleOf(slot).itemID : 0; }

void PlayerWallet::ReadBalances(const CJsonValue& profile) {
    for (const CJsonValue& balance : profile.Child("currencies").Entries("currencies"))
        if (const int slot = balance.Get("type", -1); IsMoneySlot(static_cast<EMoney>(slot)))
            m_iMoney[slot] = balance.Get<unsigned>("value");
}

void PlayerWallet::ReportSpending(EMoney slot, int amount) {
    if (slot == EMoney::eGemfree && std::exchange(isDontAddGemUseSystem, false)) return;
    if (const std::optional<QuestSystem> system = QuestRules::SpendingOf(slot)) Owner().QuestUseSystem(*system, amount);
}

void PlayerWallet::ReportGain(EMoney slot, int amount) {
    if (slot == EMoney::eGem && isDontAddGemUseSystem) return;
    for (const ProgressReport& gain : QuestRules::ReportsOfGain(slot, amount))
        Owner().QuestAddRecord(gain.type, gain.param, gain.value);
}

#include "game/model/heroes/HeroLimitRecord.h"

#include "game/foundation/time/GUtTime.h"
#include "game/net/CJsonValue.h"

DESCRIBE(HeroLimitRecord, m_sSystem, m_dictHeroLimit)

HeroLimitRecord::HeroLimit::HeroLimit(const ValueMap& dict) : m_Timer(DateTime::utcNow()) {
    const auto entry = CJsonValue::CreateFromObject(dict);
    m_iHeroID = entry.Get<int>("heroID");
    m_iCount = entry.Get<int>("count");
    GLib::GUtTime::CTimeToLocalTime(entry.Get<std::int64_t>("timer"), m_Timer);
}

HeroLimitRecord::HeroLimitRecord(std::string system, const ValueMap& heroes) : m_sSystem(std::move(system)) {
    for (const auto& [name, entry] : heroes) {
        const auto heroID = parseInt(name);
        if (heroID && entry.isMap()) m_dictHeroLimit[*heroID] = HeroLimit(entry.map());
        else logError("The hero limit \"", name, "\" of ", m_sSystem, " is malformed.");
    }
}

#include "game/netplay/NetworkMain.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"

Ref<SceneObject> NetworkMain::NetworkCharacterCollector() {
    if (!collector) collector = SceneObject::create("NetworkCharacterCollector");
    return collector;
}

Ref<Hero> NetworkMain::ReadHero(std::string_view json) {
    const Result<Value> data = parseJson(json);
    if (!data || !data->isMap() || !TheTables().mHeroTable.HasKey(parseInt((*data)["heroID"].text()).value_or(0)))
        return nullptr;
    try {
        const auto hero = make<Hero>(data->map());
        if (hero->m_iNowskin != 0) hero->ChangeSKin(hero->m_iNowskin);
        return hero;
    } catch (const Fault&) {
        return nullptr;
    }
}

#include "game/netplay/NetworkMain.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/net/CJsonValue.h"

namespace {

OutsideShare ReadOutside(const CJsonValue& told) {
    OutsideShare share{.power = told.Get<int>("power"), .bondPower = told.Get<int>("bondPower")};
    for (const auto& [attribute, hundredths] : CJsonValue::Numbered(told["attributes"]))
        share.attributes[static_cast<ItemAttribute>(attribute)] = CJsonValue::Cast<int>(hundredths);
    return share;
}

} // namespace

Ref<SceneObject> NetworkMain::NetworkCharacterCollector() {
    if (!collector) collector = SceneObject::create("NetworkCharacterCollector");
    return collector;
}

std::string NetworkMain::WriteHero(const Hero& hero) {
    const OutsideShare share = hero.Outside();
    ValueMap data = hero.ToData(), attributes;
    for (const auto& [attribute, hundredths] : share.attributes)
        attributes[concat(static_cast<int>(attribute))] = hundredths;
    data["hadwings"] = Value::listOf(hero.m_iWing);
    data["skinstate"] = Value::listOf(hero.m_iSkinState);
    data["outside"] = ValueMap{{"attributes", attributes}, {"power", share.power}, {"bondPower", share.bondPower}};
    return toJson(data);
}

Ref<Hero> NetworkMain::ReadHero(std::string_view json) {
    const Result<Value> data = parseJson(json);
    if (!data || !data->isMap() || !TheTables().mHeroTable.HasKey(parseInt((*data)["heroID"].text()).value_or(0)))
        return nullptr;
    try {
        const auto hero = make<Hero>(data->map());
        if (hero->m_iNowskin != 0) hero->ChangeSKin(hero->m_iNowskin);
        hero->SetOutside(ReadOutside(CJsonValue::CreateFromObject((*data)["outside"])));
        hero->RefreshPower();
        return hero;
    } catch (const Fault&) {
        return nullptr;
    }
}

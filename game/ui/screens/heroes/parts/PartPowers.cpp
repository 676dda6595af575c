#include "game/ui/screens/heroes/parts/PartPowers.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"

PartPowers PartPowers::Of(const Ref<Item>& piece, std::optional<int> level) {
    if (!piece) return {};
    return {piece->GetPowerValue(level),
            {piece->GetATKValue(level), piece->GetDEFValue(level), piece->GetHEALValue(level)}};
}

PartPowers PartPowers::Lowest(Item& piece) {
    const AttributeMap attributes = piece.GetAttrMinorMax();
    const auto powerOf = [&](std::string_view kind) {
        return truncateToInt(Item::CalculatePowerByKey(attributes, kind));
    };
    const int attack = powerOf("ATK"), defence = powerOf("DEF"), healing = powerOf("HEAL");
    return {attack + defence + healing, {attack, defence, healing}};
}

void ShowPartValue(const SceneObject& value, std::string_view text, int change) {
    const Color color = change > 0 ? Color::green : change < 0 ? Color::red : Color::white;
    const Ref<Label> label = value.get<Label>();
    label->setText(text);
    label->setColor(color);
    value.find("Icon")->get<Sprite>()->setColor(color);

    const Ref<SceneObject> arrow = value.find("Arrow");
    arrow->setActive(change != 0);
    arrow->get<Sprite>()->setSprite(change > 0 ? "ID_frame_12_2a" : "ID_frame_12a");
    arrow->setLocalPosition({label->size().x, 0, 0});
}

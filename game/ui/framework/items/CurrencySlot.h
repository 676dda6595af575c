#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;

/// A small icon with an amount beside it, for the currencies of a mail.
class CurrencySlot : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Mail/CurrencySlot";

    void Init(const Ref<Item>& item);

    Ref<SceneObject> icon;
    Ref<Label> value;

private:
    static const Type description;
};

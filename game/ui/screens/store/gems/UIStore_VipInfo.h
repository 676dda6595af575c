#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class RowPool;

/// A privilege's row on a VIP page. One without a unit shows no numbers.
class UIStore_VipLabelInfo : public Component {
public:
    void InitContent(int value, const std::string& name, const std::string& unit);
    /// Compares the player's value with that of a higher level.
    void InitNewContent(int oldValue, int newValue, const std::string& name, const std::string& unit);

    Ref<Label> UILabelText, UILabelNum, UILabelNewNum;
    Ref<SceneObject> TransformNewArrow, TransformNew;

private:
    static const Type description;
};

/// Lists what a VIP level allows beyond level 0: the columns of the table "vip".
class UIStore_VipInfo : public Component {
public:
    /// A level above the player's is compared with that: what is new comes first, and then what grows.
    void SettingUINew(int level);

    Ref<Label> Lb_VipcontentCharge;
    Ref<RowPool> gridInfo;
    Ref<ScrollView> _UIScrollView;

private:
    static const Type description;

    void whenStarted() override;
};

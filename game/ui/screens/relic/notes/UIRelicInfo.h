#pragma once
#include "game/ui/framework/CUIWindow.h"

class Relic;
class UIRelic;
class UIRelicSlot;

/// All about one equipped relic, with shortcuts to the tabs that make it grow.
class UIRelicInfo : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicInfo";

    void init(const Ref<Relic>& relic);

    Ref<UIRelic> m_uiRelic;

    Ref<UIRelicSlot> m_uirelicSlot;
    Ref<Label> relicName, Level, StarBreakLv, attr, Dattr;
    Ref<Sprite> Star;
    Ref<Button> lvUPBtn, StarUPBtn, RankUPBtn;

private:
    static const Type description;
};

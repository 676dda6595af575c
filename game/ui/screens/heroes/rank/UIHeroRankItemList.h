#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class UIEquipment;

/// One rank of a `UIHeroRankItemList`, with the six items that it asks for.
class UIHeroRankItem : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Common/HeroRankItem";

    void Init(const Hero& hero, int rank);

    Ref<Label> m_Title;
    Ref<Sprite> m_Background;
    List<Ref<UIEquipment>> m_Equipment;

private:
    static const Type description;
};

/// Lists what a hero's present rank and every higher one ask for. It has the size of a page of the detail window, which
/// has no tab for it.
class UIHeroRankItemList : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHeroRankItemList";

    void Init(const Hero& hero, int depth);
    void RefreshPanel(const Hero& hero);
    void ShowPanel();
    void HidePanel();

    Ref<Panel> RankItemPanel;
    Ref<GridLayout> RankItemGrid;

private:
    static const Type description;
};

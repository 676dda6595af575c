#pragma once
#include "game/ui/screens/heroes/list/HeroRowWindow.h"

class Hero;

/// A card of the `UIFetterView`: a hero, and its bond stage.
class UIFetterStage : public Component {
public:
    void Init(const Hero& hero, bool open);

    Ref<SceneObject> m_goTextureParent, m_NoOpen;
    Ref<Label> m_LevelName, m_OpenTime;

private:
    static const Type description;

    Ref<SceneObject> m_goHeroTexture;
};

/// The bond stages of the player's heroes. Each is open while an activity names it.
class UIFetterView : public HeroRowWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIFetterView";

    void Initialize() override;

private:
    static const Type description;

    void GatherHeroes() override;
    int CardCount() const override { return m_HeroList.size(); }
    void FillCard(SceneObject& cell, int position) override;

    bool IsOpen(const Hero& hero) const;

    List<Ref<Hero>> m_HeroList;
    List<int> m_openStages;
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
namespace engine {
class ScaleTween;
}

/// One of the three heroes of a battle's result, with its level and experience.
class UIBattleRewardCard : public Component {
public:
    /// No hero leaves the card empty.
    void Init(const Ref<Hero>& hero);
    void AddLevel() { ShowLevel(m_iLevel + 1); }
    void ShowLevel(int level);
    /// Lets the level's label jump.
    void TweenLevel(const Action& onFinished);

    Ref<Hero> m_Hero;
    Ref<Picture> m_Card; ///< the hero's picture, which `Init` makes below `m_Panel`
    int m_iLevel = 0;

    Ref<SceneObject> m_Panel;
    Ref<Sprite> m_Frame, m_StarBackground, m_Star, m_Rank, m_MainIcon, m_Exp;
    Ref<Label> m_RankLevel, m_Level, m_HeroName, m_ExpText;
    Ref<ScaleTween> m_LevelTweenScale;
    /// Ornaments, which an empty card hides too.
    List<Ref<Sprite>> m_OtherSprites;

private:
    static const Type description;

    void MakePicture();
    void ShowHero(const Hero& hero);
};

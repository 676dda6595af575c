#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Hero;

/// A card of the hero list: the hero's picture, name and stars, and how far its souls have come.
class UIHeroCard : public Component {
public:
    enum class EType { eNormal, eNotHave, eSummon };

    void Init(const Ref<Hero>& hero, EType type);
    void Refresh();
    /// The badge "Notify" beside the card, or nothing.
    Ref<CUIHint> GetHint();

    Ref<Sprite> m_Frame, m_FrameColor, m_MainAttr, m_Star, m_Bar;
    Ref<Label> m_HeroTitle, m_HeroName, m_Level, m_From, m_Amount, m_Power;
    Ref<SceneObject> m_Stage; ///< where the picture goes
    Ref<SceneObject> m_Information, m_Black, m_SummonLabel;
    Ref<Button> m_SkinButton;
    Ref<Button> SoulButton; ///< beside the souls of a hero still to be found; the list wires it

    // The hero's place in the ranking. It is kept up to date, but no card shows it.
    Ref<SceneObject> m_Rank;
    Ref<Sprite> m_RankColor, m_RankBest3;
    Ref<Label> m_RankNum, m_RankTH;

private:
    static const Type description;

    void ShowRanking();

    Ref<Hero> m_Hero;
    EType m_Type = EType::eNormal;
    Ref<SceneObject> m_goCard;
    Ref<CUIHint> m_Hint;
};

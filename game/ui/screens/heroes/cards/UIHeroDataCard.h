#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Hero;

/// The large card of a hero, 270 by 390, in the detail window and the introduction.
class UIHeroDataCard : public Component {
public:
    /// The actions follow a tap on the card and on its button, unless it is a `demo`. With `noTeamPower` the power is
    /// shown without the bonus that all of the player's heroes have.
    void Init(int depth, const Action& onCard, const Action& onEquipment, bool demo, bool noTeamPower);
    void Refresh(Hero& hero);

    void SetPowerLabel(int power, int addedPower);
    /// Shows the hero's present skin.
    void ChangeCard(const Hero& hero);
    void SetStar(int star);
    void SetRank(int rank);
    /// The stars within the tier.
    void SetStarAmount(int stars);

    Ref<Panel> HeroCardPanel;
    Ref<SceneObject> Stage; ///< where the picture goes
    Ref<Button> HeroFullCardButton, ShowEquipmentButton;
    Ref<Sprite> HeroCardFrame, HeroCardButtom, MainAttrIcon, StarAmount;
    Ref<Label> TitleText, NameText;
    Ref<CUIHint> SkinHint;
    // A template may leave these out
    Ref<Sprite> RankIcon;
    Ref<Label> RankValue, LevelText, HeroValueText;

    bool m_bSkinHint = true;

private:
    static const Type description;

    Ref<SceneObject> HeroCardTexture;
    bool m_noteampower = false;
};

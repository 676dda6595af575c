#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A feature in the level-up pop-up: green when it opens now, red when it opens at a later level.
class UILevelUp_Block : public Component {
public:
    /// `suffix` picks one of the level's features in the table "user": "", "_2" or "_3".
    void Show(bool isNew, int level, std::string_view suffix);

    Ref<Sprite> m_IconSprite;
    Ref<Label> m_Contant, m_Lb_GreenName, m_Lb_GreenLevel, m_Lb_RedName, m_Lb_RedLevel;
    Ref<SceneObject> greenObject, redObject;

private:
    static const Type description;
};

/// Compares the player's old and new level, and tells what opens now and next. The back key closes it at once, a tap
/// only after a while. Open it through `ShowLevelUp`.
class UILevelUp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILevelUp0714";
    static constexpr float continueTime = 4;

    /// `onFinished` runs after the pop-ups of the features that the new levels have opened.
    void Init(int oldLevel, int newLevel, unsigned oldStamina, unsigned newStamina, const Action& onFinished);
    void Initialize() override;

    Ref<Button> CloseButton;
    Ref<Sprite> LevelSpriteTens, LevelSpriteDigits;
    /// Despite their names, these two show the cap,
    Ref<Label> NowStamina, NewNowStamina;
    /// and these the stamina that the player has.
    Ref<Label> MaxStamina, NewMaxStamina;
    Ref<Label> HeroLevel, NewHeroLevel;
    Ref<UILevelUp_Block> BelowInfor1, BelowInfor2, BelowInfor3;
    Ref<SceneObject> ClickToContinueObject;

private:
    static const Type description;

    void InitUILevelUp_Block(int newLevel);
    Routine WaitToContinue(bool closesItself);
};

#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/world/BarTypes.h"
#include "game/foundation/Engine.h"

class HUDBuff;
class HUDHPBar;
class IController;
class Influence;

/// The widget of the small bar over an actor, and the base of the boss bar. It either follows its actor, or is parked
/// off the screen with its sprites disabled.
class HUDHPBarSprite : public Component {
public:
    /// Makes it a full, plain bar whose widgets lie at depths from this base on.
    void Init(int Depth);
    /// Makes the tick marks ahead of their use.
    void PreInit(const Ref<Panel>& ParentPanel);

    /// An empty bar stays hidden.
    virtual void ShowSprite(bool shown);
    virtual void UpdatePosition(Vec2 pos);
    virtual void UpdateHUDBuffPosition();
    /// Shows which kinds of damage the actor is armoured against.
    virtual void SetArmorSprite(const Ref<Influence>& influence);
    virtual void UpdateDiffAmount() {}
    virtual void UpdateValue(int value, int maximum, bool bossBarShake);
    virtual void SetBarColor(BarColor color);
    virtual void Disable();

    void UnShow();
    void SetPositionToOut();
    void SwitchColor(Color color);
    /// Takes the pictures of the bar and its background away, until the next `Init`.
    void HideGauge();
    BarColor m_pBarColor() const { return _BarColor; }

    // The larger look, in which tick marks divide the bar into fifths

    void Add_ARAM_Type_Bar(ARAM_Bar_Type type, int towerLevel);
    void Update_ARAM_Type_MaxHp(int maximum);
    void Remove_ARAM_Type_Bar();

    // Set by the template
    Ref<Sprite> _HPBar, _HPBarBackground, armorSprite;
    /// What the tick marks are copied from.
    Ref<Sprite> _ScaleSprite;
    /// The bar's right and left end.
    Ref<SceneObject> MaxPos, MinPos;
    Ref<Label> aramTowerLevel;
    /// The boss bar brings its own; the small one is lent one by the screen layer.
    Ref<Label> m_pName;

    Ref<HUDHPBar> parent;
    Ref<IController> Owner;
    Ref<::HUDBuff> HUDBuff;
    /// The actor's boss bar is the one on show, so this one stays hidden.
    bool bossViewSelect = false;
    /// It follows its actor.
    bool canUpdatePos = true;

protected:
    void _EnableSprites(bool yes);

    Ref<Panel> parentPanel;
    float lastFillAmount = 1;

private:
    static const Type description;

    void CreateTicks();
    void LayOutTicks(Vec2 tickScale);
    void Stretch(Vec2 factors);

    List<Ref<Sprite>> ticks;
    /// By how much the larger look has stretched the bar.
    Vec2 stretch{1, 1};
    std::string backgroundName;
    BarColor _BarColor = BarColor::Red;
    bool hasTicks = false, areSpritesOn = true;
};

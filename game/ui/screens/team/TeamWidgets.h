#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

// The small pieces of the formation screen. They show what they are given and decide nothing.

class Hero;
class UIHeroCountDown;
class UIHeroIcon;

enum class TeamStrength { tooWeak, enough };

/// A hero's power, coloured by what the battle advises. Too little is red, and blinks; in a team that is strong enough
/// nobody has too little.
class UITeamPowerLabel : public Component {
public:
    void SetPowerLabel(int power, int requiredPower, TeamStrength team);
    /// A few words in the number's place.
    void SetText(const std::string& text);
    void HidePowerLabel() { object().setActive(false); }

    Ref<Label> Value;

private:
    static const Type description;

    void Show(const std::string& text, Color color, bool blinks);
};

/// A hero's place in the list.
class UITeamCell : public Component {
public:
    Ref<UIHeroIcon> Icon;
    Ref<UITeamPowerLabel> Power;
    Ref<UIHeroCountDown> CD;
    /// The rest's offer to end it.
    Ref<Label> Reset;
    /// Covers a hero who can't be chosen, and says why.
    Ref<SceneObject> Using;
    Ref<Label> Reason;
    int heroID = 0;

private:
    static const Type description;
};

/// A place in the team.
class UITeamSlot : public Component {
public:
    static constexpr float m_fDurPosition = 0.2f, m_fDurAlpha = 0.1f;

    /// No hero empties it.
    void Show(const Ref<Hero>& hero, bool isMercenary, int requiredPower, TeamStrength team);
    /// Marks it as one that this battle doesn't use.
    void Block();
    /// The icon flies in from there.
    void PlayAddIcon(const SceneObject& from, const Action& onLanded = {});
    /// A likeness of the hero flies there, if anywhere, and fades; the slot itself is free at once.
    void PlayRemoveIcon(const Ref<Hero>& hero, const Ref<SceneObject>& to);
    void PlayEffect();

    Ref<UIHeroIcon> Icon, Leaver;
    Ref<UITeamPowerLabel> Power;
    Ref<Label> Name;
    /// What an empty slot says, and what a blocked one does.
    Ref<SceneObject> Invitation, Cover;
    Ref<SceneObject> Flash;
    /// All of the slot takes the tap.
    Ref<Button> button;

private:
    static const Type description;

    Vec3 PlaceOf(const SceneObject& other) const;

    bool isBlocked = false;
};

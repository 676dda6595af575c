#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/dungeon/data/PreloadSet.h"

/// Counts the hits that the player's hero lands in a row.
///
/// The number climbs by one a frame. When no hit has come for a moment it fades, and with it the combo ends; one of
/// more than a hundred hits then comes back for a celebration. Some buffs grow with the number on show.
class HUDCombo : public Component {
public:
    void plusCombo(int number) { _iComboValue += number; }
    /// Shows the counter, from the second hit on, and keeps the combo alive.
    void ShowCombo();
    int GetComboValue() const { return currentValue; }
    /// A combo runs on, and ends, also while nobody sees it.
    void SetVisible(bool visible) { Count->setActive(visible); }
    /// A combo above this is celebrated.
    static int ComboActionCount();

    /// Adds the paths of the celebration's voices.
    static void PreloadComboSoundFile(PreloadSet& soundData);
    /// Plays a voice for the present combo, unless one was begun in the last few seconds.
    void ComboAction(float inDelay);
    /// Empty for a combo that has none.
    std::string GetComboSoundFileName();
    void InitComboActionSound();
    void resetComboAction() { isComboActioning = false; }

    Ref<Anchor> anchor;
    Ref<Panel> _pPanel;
    /// All that is drawn.
    Ref<SceneObject> Count;
    Ref<Sprite> _pComboNum1, _pComboNum10, _pComboNum100, _pComboNum1000;
    /// It stands still until the battle has been set up.
    bool Enable = false;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;
    void ChangeImages();
    void EndCombo();
    Routine SComboAction();
    void EndCelebration();

    Ref<AlphaTween> tweenAlpha;
    /// The voices above each threshold.
    List<List<std::string>> ComboActionSoundName;
    /// The hits so far, and the number on show.
    int _iComboValue = 0, currentValue = 0;
    /// Battle seconds until it fades.
    float _fWaitSeconds = 3;
    /// The fade has begun; the combo has ended; a new one has begun since.
    bool _bStartHide = false, _bStartComboAction = false, breakAction = false;
    bool isComboActioning = false;
};

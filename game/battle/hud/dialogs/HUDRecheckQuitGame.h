#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The question before a battle is left: by giving up, by surrendering the lanes, or through the dungeon's last door.
/// The templates tie their buttons to the three answers.
class HUDRecheckQuitGame : public Component {
public:
    void OnOKClick();
    /// Back to the dialog that it came from, or to the dungeon.
    void OnCancelClick();
    /// Back to `BackDialog`.
    void OnCancelClick_ARAM();

    Ref<Label> Title, Text;
    Ref<Button> OKBtn, CancelBtn;
    Ref<SceneObject> BackDialog;
    /// A yes then ends the dungeon instead of abandoning it.
    bool IsFinalDoorDialog = false;
    /// It has been asked. That stays so after a no, until the hero has walked away from the door.
    bool EnablingFinalDoorDialog = false;

private:
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override;
    void whenDisabled() override { DimBattle(false); }
    void DimBattle(bool dimmed) const;
};

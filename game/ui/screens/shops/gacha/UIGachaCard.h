#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class ClipPlayer;
}
class ItemSlot;

/// A card that lies face down until it is tapped, and then turns over by itself. It is for screens that let the player
/// open rewards one by one; the gacha's own cards come without being asked. Set its item before its first frame.
class UIGachaCard : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Gacha/FlipCard";

    /// Turns it, as a tap does.
    void OpenClick();
    /// Whether it lies open.
    bool Checkclick() const { return state == State::open; }
    /// Fills its cell without turning it.
    void SetItem();
    void ShowTip();
    void HideTip();
    /// Takes its back and its idle effect away.
    void Deletethreed();
    /// Fades it out, and destroys it.
    void AddAlpha();

    int item = 0, count = 0, rank = 0;

    Ref<Button> card_btn;
    Ref<ItemSlot> Face;
    Ref<Label> itemname;
    Ref<SceneObject> summon_card;             ///< its back
    Ref<SceneObject> sfx_basic, sfx_reversal; ///< shown while it waits, and from when it turns
    Ref<ClipPlayer> card_animation;

private:
    enum class State { closed, turning, open };
    static const Type description;

    void whenStarted() override;
    Routine Turn();

    State state = State::closed;
};

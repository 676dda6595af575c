#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/shops/GachaDraw.h"

namespace engine {
class ClipEvent;
class ClipPlayer;
} // namespace engine

/// The slots under which a draw's cards are made.
class UIGachaCardset : public Component {
public:
    List<Ref<SceneObject>> slots;

private:
    static const Type description;
};

/// A summoning animation. Its clip's events name the sounds.
class UIGachaAction : public Component {
public:
    void PlaySound(const ClipEvent& event);

    Ref<ClipPlayer> cryaction;
    Ref<SceneObject> sfx; ///< loops until the last card lies

private:
    static const Type description;
};

/// Reveals a draw. After the summoning animation the cards come one after another: plain ones fly to their places, rare
/// ones turn over in the middle first, and one of a hero or a skin waits for the hero's own window. Then the end panel
/// shows.
///
/// The player may skip from the third second on. All cards then lie at once, and the heroes who haven't been presented
/// yet follow, each once.
class GachaPresentation : public Component {
public:
    /// `bonusName` is the item that a ten-fold gem draw brings beside its cards.
    void playaction(const Ref<GachaDraw>& shown, const std::string& bonusName);
    /// The skip.
    void PlayBreakAction();
    /// Takes the cards and the end panel away.
    void removecard();

    /// From `playaction` to `removecard`; nothing otherwise.
    const Ref<GachaDraw>& Shown() const { return draw; }

    Ref<SceneObject> _Action_Father;
    Ref<UIGachaCardset> card_Set, vip_card_Set;
    /// The templates of cards, by rank. A rare one has a face "ItemSlot01" under a cover "ItemSlot02", any other an
    /// "ItemSlot".
    Ref<SceneObject> card_White, card_Green, card_Blue, card_Purple, card_Gold;
    Ref<SceneObject> _break_Black; ///< holds the skip button
    Ref<SceneObject> _break_SoulSfx;

    Ref<SceneObject> card_end_UI;
    Ref<Button> end_Btn, again_Btn;
    Ref<Label> again_Text, again_Cost, nowCoinLabel;
    Ref<Sprite> again_Icon, nowCoinSprite;
    Ref<Label> EnsureText; ///< the way to the guaranteed draw, or the bonus

private:
    static const Type description;

    void CreateAction();
    Ref<SceneObject> setcard(const Ref<Item>& item, const Ref<SceneObject>& slot) const;
    Routine startcardaction();
    Routine breaktime();

    Routine CardAction(int index);
    Routine GoldCardAction(int index);
    Routine HeroCardAction(int index);
    Routine Fly(int index);
    void LayDown(int index);
    /// Presents the first of `herolist`, and waits for the player's confirmation.
    Routine PresentHero();
    Routine BreakHeroCardAction();

    void KillSfx();
    void setEndButton();

    Ref<GachaDraw> draw;
    std::string ensureitemgem;
    List<Ref<SceneObject>> _cardlist;
    List<GachaDraw::Card> herolist; ///< those that are still to be presented
    bool isHeroShown = false;
    Ref<UIGachaAction> _action_temp;
};

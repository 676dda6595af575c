#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/framework/counters/CValueTimer.h"

class CUIHint;
class Hero;
class Item;
class ItemSlot;
class NewGuideButton;
class UIHeroIcon;

/// Gives a hero experience potions: one for a tap, ever faster for a held finger, or as many as a level takes.
///
/// The hero gains at once. Taps are gathered and reported in one request when the window goes, or before anything that
/// must follow them; the potions leave the bag with its reply.
class UIHeroEXP : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroEXP";
    /// Amounts by item id.
    using Uses = Dictionary<std::string, int>;

    static bool CanBuyItem(int itemID);
    static void ShowBuyExp(const Ref<Item>& item);

    /// `onSent` runs when the window has closed and the server has taken the uses.
    void Init(const Ref<Hero>& hero, const Action& onSent);
    void Initialize() override;
    void RefreshUI() override;

    /// What is left of a potion, and the experience in all that are left.
    int ItemAmount(std::string_view itemID) const;
    int ItemExp() const;

    /// One of the potion that is held.
    void UseEXPItem();
    void OnPressOut();
    /// Takes the largest potions first, and sends them at once.
    void UseItemToLevel(int targetLevel);
    void SendUseItem(const Action& then);

    void SetExpInfo(int level, int exp, int levelExp);
    void RefreshHint();

    Ref<CValueTimer> TimerController;
    Ref<UIHeroIcon> m_HeroIcon;
    Ref<Label> m_HeroName, m_HeroLevel, m_HeroExp;
    Ref<Sprite> m_HeroExpBar;
    /// Each has a sibling "Mask".
    List<Ref<ItemSlot>> m_ItemSlots;
    Ref<Button> m_OneLevelButton, m_FullLevelButton;
    Ref<CUIHint> m_Hint;

private:
    static const Type description;

    void update() override;
    void whenPaused(bool) override { SendUseItem({}); }
    void whenQuitting() override { SendUseItem({}); }

    void InitItemIcon(int index);
    void SetItemIcon(int index);
    void OnPress(int index);
    void OfferPurchase(const Ref<Item>& potion);
    void OnLevelButton(int targetLevel, bool hasEnough);
    /// Gives the hero the potions, and adds their experience to `totalExp`.
    Uses GetUseItemToLevel(int targetLevel, int& totalExp);
    void SkipLesson();

    void PlayEXPAnimation(int addedExp, int oldLevel, int oldExp);
    void ShowCountedExp(int counted);
    void ShowPowerAt(int level);

    Ref<Hero> m_Hero;
    List<Ref<Item>> m_listEXPItem; ///< the smallest first
    Uses m_dictUseItem;
    Ref<NewGuideButton> m_CloseGuide, m_NewGuideButton;

    static constexpr int noneHeld = -1;
    int m_heldIndex = noneHeld;
    int m_iCounter = 0; ///< the frames since the press

    // The count-up: where it began, and the levels that it has announced
    Ref<CValueTimer::CTimerInt> Timer;
    int m_iOldLevel = 0, m_iOldEXP = 0, m_iAddLevel = 0;
    // The level and power that the last power banner ended on
    int m_iPowerLevel = 0, m_iOldHeroPower = 0;
};

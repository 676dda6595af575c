#pragma once
#include "game/ui/framework/notices/NoticeService.h"

class Item;
class ItemRewardDialog;
namespace ScreenLinks {
struct HeroPresentationData;
}

/// The part of the window manager that hands out rewards and presents new heroes. A reward or a presentation that is
/// asked for while another is open waits for it.
class RewardService : public NoticeService {
public:
    /// Shows the items, sorted unless `forblackshop`. With `toData` it first credits them, and rewrites the list to
    /// what the player really got: a new hero is presented instead, and a spare card listed as its soul items.
    ///
    /// `fn` runs when the player is done, after the level-up that the items may have brought. The answer is the reward
    /// window; nothing when the list has ended up empty, or the window has to wait.
    Ref<SceneObject> ShowRewardDialog(const std::string& OK, const std::string& Title, List<Ref<Item>>& ItemList,
                                      bool toData, const Action& fn = {}, bool forblackshop = false);
    /// The same, leaving the caller's list alone.
    Ref<SceneObject> ShowRewardDialog(const std::string& OK, const std::string& Title, const List<Ref<Item>>& ItemList,
                                      bool toData, const Action& fn = {}, bool forblackshop = false);
    Ref<SceneObject> ShowRuvoCardRewardDialog(const std::string& OK, const std::string& Title, const Action& fn,
                                              int cardMoney, const std::string& cardNO, const std::string& cardPW);

    /// Presents the items one after another, each by `ShowGetHeroByItem`.
    void ShowGetHeroList(const List<Ref<Item>>& itemList, const Action& onFinished);
    /// Presents a card as its hero, soul items as a hero's conversion, and a skin, which it also gives to the player,
    /// as new or as gems. When there is nothing to present, both actions run at once.
    void ShowGetHeroByItem(const Ref<Item>& item, const Action& onConfirm, const Action& onFinished = {},
                           bool closeTopFrame = false, bool togem = false);
    void ShowHeroToChip(const Ref<Item>& chip, const Action& onConfirm, const Action& onFinished = {},
                        bool closeTopFrame = false, bool togem = false);
    void ShowGetHero(int id, const Action& onConfirm, const Action& onFinished = {}, bool closeTopFrame = false);

private:
    static const Type description;

    enum class Skins { toGive, given };

    void SetShowHero_(int index, const List<Ref<Item>>& itemList, const Action& onFinished, Skins skins);
    void Present(const ScreenLinks::HeroPresentationData& hero);
    Ref<SceneObject> OpenRewardWindow(Callback<void(ItemRewardDialog&)> fill, const Action& onFailed);
};

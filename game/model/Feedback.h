#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/HintTypes.h"
#include "game/session/Prompts.h"

class Hero;
class Item;

// All that a model may ask of the interface, beside the prompts: it includes this, and never a window or the window
// manager. These are a seam, which ui/seams/Feedback.cpp joins to whatever shows them.

/// The red dots.
namespace Badges {

/// The badge of that kind looks again.
void Refresh(HintType kind);
/// The player's data have changed: the badges of heroes, quests and the menu look again, and all that listen for it.
void Announce(UpdateHintType change);
/// Only those that listen for it.
void AnnounceToListeners(UpdateHintType change);
/// The badge that stands for the lobby's second menu while that is folded away.
void RefreshFoldedMenu();
/// When the wait for the next arena fight ends, in UTC.
DateTime ArenaWaitEnd();

} // namespace Badges

/// Showing what the player has gained, or lacks.
namespace Present {

void PowerChange(int oldPower, int newPower);
/// Works the hero's power out anew, and shows it when it has changed.
void HeroPowerChange(int oldPower, int heroID);
/// The items are in the bag already.
void Items(const List<Ref<Item>>& items, const Action& onClosed);
/// Credits the items first.
void Rewards(const List<Ref<Item>>& items, const Action& onClosed);
void PrepaidCard(int money, const std::string& number, const std::string& code);
void RelicDust(int dust, const Action& onClosed);
/// Says that the player has too little of the currency with that item id, and leads to where it can be had.
void Shortage(int currency);
/// A text from the server, with its tags replaced by the names that they stand for.
std::string ServerText(std::string text);

} // namespace Present

/// News for screens that may be open. Nothing happens when they aren't.
namespace Notify {

void StageCleared();
void BagChanged();
void ActivitiesChanged();
void MissionsChanged();
void PurchaseMade();
void RankedAramOpened();
void FirstChargeIsDue();
void ActivityNoticeIsDue();
void AvatarChanged(const Ref<Hero>& avatar);
void VipHeroChanged();

} // namespace Notify

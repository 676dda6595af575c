#pragma once
#include "game/foundation/Singleton.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerGuildCounters.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/PlayerRankings.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/bag/PlayerItemActions.h"
#include "game/model/player/bag/PlayerItemUse.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/player/money/PlayerShops.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/model/player/money/PlayerWallet.h"

template<class... Topics> class PlayerTopics : public Topics... {
public:
    /// Hands each to `visit`.
    template<class Visit> void ForEachTopic(Visit visit) { (visit(static_cast<Topics&>(*this)), ...); }
};

/// All that belongs to one account, topic by topic. What is added to a topic is forgotten with the account.
class PlayerAccount
    : public PlayerTopics<Player, PlayerProfile, PlayerAvatar, PlayerVisit, PlayerWallet, PlayerLevel, PlayerVip,
                          PlayerResources, PlayerCounters, PlayerGuildCounters, PlayerTrials, PlayerBag,
                          PlayerItemActions, PlayerItemUse, PlayerStages, PlayerHeroes, PlayerGrowth, PlayerSignIn,
                          PlayerShops, PlayerStore, PlayerRankings, PlayerMessages, PlayerHints, PlayerHeroHints> {};

/// The player's account as the client knows it: filled at login, read by every screen, changed by every reply.
///
/// This class holds only the life cycle. New state goes into a topic or a manager; docs/account.md tells how.
///
/// A screen reads it through `ThePlayer()` and changes nothing itself: it calls an operation, which sends a
/// `ModelRequest`. When the reply has been checked the model changes, the badges are told, `fnUpdateUI` redraws the
/// bars, and the screen's completion runs. A new login begins with an empty account, and replies to the old one are
/// dropped.
class MainPlayer : public Singleton<MainPlayer>, public PlayerAccount {
public:
    MainPlayer();

    /// Forgets the account and makes new managers. Replies that are still on their way to the old one are dropped.
    void ResetAccount();

    /// Begins a new game day, once the server has confirmed it.
    void DateReset();

    /// Counts the day's online time on; the frames do it.
    void getOnlineTime();
    /// Stores the online time when the app pauses or quits, and takes it up again when it resumes.
    void setOnlineTime(bool paused);

private:
    friend class Player;
    static const Type description;

    void update() override;
    void whenPaused(bool paused) override { setOnlineTime(paused); }
    void whenQuitting() override { setOnlineTime(true); }
    void whenDestroyed() override;

    int m_session = 0; ///< counts the calls of `ResetAccount`
};

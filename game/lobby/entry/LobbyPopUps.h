#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Engine.h"

/// The offers, gifts and advice that greet the player in the lobby, and the rewards that can be shown over it.
///
/// One that answers a flag has decided whether it is due. With true, `onFinished` runs when its window has gone; with
/// false nothing was shown, and the action doesn't run.
class LobbyPopUps {
public:
    static bool showfirstCharge(const Action& onFinished);
    static bool checkFirstChargePost();
    static bool ShowVIPPost(const Action& onFinished);
    static bool ShowGamePost(const Action& onFinished);
    static bool ShowLoginGift(const Action& onFinished);
    static bool ShowNewGuideGift(const Action& onFinished);
    /// The level gift.
    static bool ShowSpecialGift(const Action& onFinished);
    /// The gift packs.
    static bool ShowGifts(const Action& onFinished);
    /// How to grow stronger, after a lost battle.
    static bool ShowUIHelper(const Action& onFinished);

    // The same windows when the player asks for them
    static void onFisrtCharge();
    static bool _ShowLoginGiftClick(const Action& onFinished);
    /// Claims the day's gift first, unless that is done.
    static void _ShowNewGuideGiftClick(const Action& onFinished);

    /// Shows and reports the result of the battle that `BattleInfo` holds.
    static void _showBattlereward(Game::BattleType battleType, const Action& onFinished);
    /// Collects the gems for a video that the player has watched.
    static void OnViedoCallBack();
};

#pragma once
#include "game/foundation/Engine.h"

/// What the lobby's buttons and buildings open. Whether the player has unlocked a feature is the caller's question,
/// except where a comment says otherwise.
class LobbyFeatures {
public:
    /// The buttons of the two hubs, at which they can open.
    enum class ArenaPage { PVP = 1, PVP9 = 4, RIVAL = 5 };
    enum class AdventurePage { ARAMStory = 0, EXP = 1, CRUSADE = 4 };

    /// Whether the player has that feature of the table "system_open_level". If not, they are told when it opens.
    static bool CheckUnlocked(std::string_view feature);
    static std::string getAlertString(std::string_view tableName);

    // The account
    static void OnUserInfoClick();
    static void OnGoldHandsClick();
    static void OnIAPClick(bool isGoToVipInfo);
    static void _buyStamina();
    static void onclickFreeStaminaClick();
    static void OnMailBtn();
    static void OnEventBtn();
    static void OnOptionsBtn();
    static void OnCommunityBtn();

    // Heroes and items
    static void OnHeroeBtn();
    static void OnInventoryBtn();
    static void OnEnchance();
    static void OnFurnaceBtn();
    static void OnStampBtn();
    static void OnPowerGuideBtn();
    static void OnChessBoardBtn();
    static void OnRelicBtn();
    /// The two share a button: it leads to the one that opens earlier, or tells why that is locked.
    static void OnRelicOrChessBoard();

    // Shops and offers
    static void OnSummonClick();
    /// One of `ShopIds`.
    static void OnShopClick(int ShopNum);
    static void OnSpecialGiftBtn();
    /// Checks its lock.
    static void OnGiftBtn();
    static void OnChargePlusBtn();

    // Quests and activities
    static void OnQuestBtn();
    static void OnActivityBtn();
    static void OnActivityShopBtn();
    static void OnActivityRankingBtn();
    static void OnLuckyGodBtn();
    static void OnHeroBackBtn();

    // Battles
    static void OnDungeonBtn();
    static void OnCaveBtn();
    static void OnTrialsBtn();
    static void OnExpeditionBtn();
    /// `view` is the page on which the endless dungeon's window opens.
    static void OnEndlessBtn(int view = 0);
    static void onARAMClick();
    static void ClickPVPRight();
    static void ClickExploreRight();
    static void openPVPWindow() { OpenArenaAt(ArenaPage::PVP); }
    static void OpenArenaAt(ArenaPage page);
    static void OpenAdventureAt(AdventurePage page);

    // Other players
    static void OnGuildBtn();
    /// Offers a player without a guild to look for one.
    static void NoGuild();
    static void _preLeaderBord();
};

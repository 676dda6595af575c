#include "game/lobby/overlay/LobbyBuildingTalk.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/overlay/LobbyHUDName.h"
#include "game/lobby/overlay/LobbyNameLabels.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerVisit.h"
#include "game/model/quests/NewGuide.h"
#include "game/rules/ShopRules.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(LobbyBuildingTalk, CharacterTalkBtn, names, ("private"), lobbyMain, TalkNpcButton)

namespace doors {
namespace {

using enum LobbyCharacterType;

struct Door {
    LobbyCharacterType building;
    void (*open)();
    std::string_view feature = {}; ///< its row in the table "system_open_level"; empty when it is always open
    /// Where the server hides locked features, it shows no button until it is open.
    bool hidesWhileLocked = true;
};

constexpr Door all[] = {
    {InfiniteDungeon, [] { LobbyFeatures::OnEndlessBtn(); }, "Dungeon", false},
    {Battle, LobbyFeatures::OnDungeonBtn},
    {Cave, LobbyFeatures::OnCaveBtn, "Cave"},
    {BlackSmith, LobbyFeatures::OnEnchance, "Enchance"},
    {PVP, LobbyFeatures::openPVPWindow, "PVP"},
    {ARAM, LobbyFeatures::onARAMClick, "ARAM"},
    {Guild, LobbyFeatures::OnGuildBtn, "Guild"},
    {TradingPort, [] { LobbyFeatures::OnShopClick(ShopIds::general); }, "Shop"},
    {BlackMarket, [] { LobbyFeatures::OnShopClick(ShopIds::lottery); }, "BlackShop"},
    {Expedition, LobbyFeatures::OnExpeditionBtn, "Expedition", false},
    {Leaderboard, LobbyFeatures::_preLeaderBord},
    {Summon, LobbyFeatures::OnSummonClick},
    {FreeStamina, LobbyFeatures::onclickFreeStaminaClick},
};

/// Nullptr for a building that holds no feature.
const Door* Of(LobbyCharacterType building) {
    const Door* found = std::ranges::find(all, building, &Door::building);
    return found != std::end(all) ? found : nullptr;
}

bool IsHidden(LobbyCharacterType building) {
    const Door* door = Of(building);
    return door && door->hidesWhileLocked && !door->feature.empty() && !ThePlayer().HasUnlocked(door->feature) &&
           TheTables().IsVersionEnable(VersionControl::KRIconVisible);
}

} // namespace
} // namespace doors

void LobbyBuildingTalk::Listen(const Ref<LobbyMain>& town) {
    lobbyMain = town;
    town->WhenGetNPC = {this, &LobbyBuildingTalk::OpenTalkBtn};
    town->WhenNPCisNull = {this, &LobbyBuildingTalk::CloseTalkBtn};
    TalkNpcButton = names->CreateTalkSprite();
    for (const Ref<Button>& button : {CharacterTalkBtn, TalkNpcButton})
        if (button) button->onClick += {this, &LobbyBuildingTalk::OnCharacterTalk};
    CloseTalkBtn();
}

void LobbyBuildingTalk::OpenTalkBtn() {
    constexpr Vec3 aboveName{0, 50, 0};
    const LobbyCharacter& building = *lobbyMain->currentSelectedNPC();
    if (doors::IsHidden(building.lobbyType)) return;
    CharacterTalkBtn->object().setActive(true);
    if (!TalkNpcButton || !building.HUDName) return;
    SceneObject& bubble = TalkNpcButton->object();
    bubble.setParent(&building.HUDName->object());
    bubble.setLocalPose(aboveName);
    bubble.setActive(true);
}

void LobbyBuildingTalk::CloseTalkBtn() {
    CharacterTalkBtn->object().setActive(false);
    if (TalkNpcButton) TalkNpcButton->object().setActive(false);
}

void LobbyBuildingTalk::OnCharacterTalk() {
    // Whoever still hammers the key that dodges in a battle would enter before the town has said what it is for.
    if (const Ref<NewGuide> tutorial = NewGuide::Instance(); tutorial->GetActiveType()) return tutorial->CheckType();
    const Ref<LobbyCharacter> building = lobbyMain->currentSelectedNPC();
    if (building && !UILobby::Instance()->Onpath()) SelectTalkAction(building->lobbyType).callIfSet();
}

Action LobbyBuildingTalk::SelectTalkAction(LobbyCharacterType type) {
    The<PlayerVisit>().RememberPosition(type);
    const doors::Door* door = doors::Of(type);
    if (!door) TheWindows().ShowAlertKey("LobbyBuildingClosed");
    if (!door || (!door->feature.empty() && !LobbyFeatures::CheckUnlocked(door->feature))) return {};
    return door->open;
}

#include "game/ui/screens/special/wars/UINationalWars.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/rules/ShopRules.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/menu/topbar/BalanceBar.h"
#include "game/ui/screens/rankings/PlayerPlate.h"
#include "game/ui/screens/special/wars/UINationalWarsLog.h"
#include "game/ui/screens/special/wars/UINationalWarsOverView.h"
#include "game/ui/screens/special/wars/UINationalWarsReward.h"
#include "game/ui/screens/special/wars/WarProvince.h"
#include "game/ui/screens/trials/boss/BossStaminaWindows.h"

DESCRIBE(UINationalWars, flagSpriteArray, Provinces, Kings, changeBtn, overViewBtn, namesBtn, logBtn, rankBtn, f1Btn,
         takePlaceCountLabel, guildTakePlaceCountLabel, Stamina, heroIconTexture, AddStaminaBtn, ShowStaminaInfoBtn,
         ("private"), StaminaInfoWindow, m_endedWatches)
DESCRIBE(UINationalWarsF1)

namespace {

const ScreenPlug warsPlug(ScreenLinks::NationalWars, [](const Action& onLoaded) {
    ThePlayer().nationalWarsManager->GetNationaWarsData(onLoaded);
});

std::string_view FlagOf(NationalWarsPlace::Holder holder) {
    using enum NationalWarsPlace::Holder;
    if (holder == empty) return "sfx_CP_Loop_white";
    if (holder == me) return "sfx_CP_Loop_blue";
    return holder == sameGuild ? "sfx_CP_Loop_green" : "sfx_CP_Loop_red";
}

void OpenWarShop() {
    ScreenLinks::Shop.Open(ShowWindowParam::ePage, ShopIds::expedition);
    Badges::Refresh(HintType::eAllShop);
}

void OpenLeaderboard() {
    if (TheTables().IsSystemOpen(ThePlayer().Level(), "Ranking")) CUIManager::ShowWindowByType(UIWindowType::Ranking);
}

void OfferWarStamina() {
    if (!The<PlayerResources>().CheckNationalWarsStamina()) return;
    const auto dialog = TheWindows().ShowWindow<UIBuyBossStaminaDialog>(ShowWindowParam::ePage);
    if (!dialog) return;
    dialog->isNationalWars = true;
    dialog->Init();
}

} // namespace

void UINationalWars::Initialize() {
    SetButton();
    SetStamina();
    Init();
}

void UINationalWars::Init() {
    for (int area = 0; area < Provinces.size(); ++area) Provinces[area]->Init(area, {this, &UINationalWars::Init});
    SetPlaceFlag();
    SetUnderData();
    SetPlaceKing();
    refreshStamina();
}

void UINationalWars::updateTime() {
    refreshStamina();
    NationalWarsManager& wars = *ThePlayer().nationalWarsManager;
    const auto hasEnded = [](const auto& entry) {
        return entry.value->HeldBy() == NationalWarsPlace::Holder::me &&
               entry.value->endTime <= ServerClock::ServerTime();
    };
    const int ended = static_cast<int>(std::ranges::count_if(wars.nationalWarsDict, hasEnded));
    // Only the server knows who has come since.
    if (std::exchange(m_endedWatches, ended) < ended)
        wars.GetNationaWarsData(WhileConnecting([] { TheWindows().RefreshAllWindows(); }));
}

void UINationalWars::SetButton() {
    const Action showLog{this, [] { TheWindows().ShowWindow<UINationalWarsLog>(ShowWindowParam::ePage); }};
    changeBtn->onClick += OpenWarShop;
    overViewBtn->onClick += {this, &UINationalWars::OnOverViewButton};
    namesBtn->onClick += [] { TheWindows().ShowWindow<UINationalWarsReward>(ShowWindowParam::ePage); };
    logBtn->onClick += {this, [showLog] { ThePlayer().nationalWarsManager->GetPlaceLog(showLog); }};
    rankBtn->onClick += OpenLeaderboard;
    f1Btn->onClick += [] { TheWindows().ShowWindow<UINationalWarsF1>(ShowWindowParam::ePage); };
}

void UINationalWars::OnOverViewButton() {
    if (const auto overview = TheWindows().ShowWindow<UINationalWarsOverView>(ShowWindowParam::ePage))
        overview->onClose += {this, &UINationalWars::Init};
}

void UINationalWars::SetPlaceFlag() {
    for (const auto& [id, place] : ThePlayer().nationalWarsManager->nationalWarsDict)
        for (const Ref<SceneObject>& flag : flagSpriteArray[id]->children())
            flag->setActive(flag->name == FlagOf(place->HeldBy()));
}

void UINationalWars::SetUnderData() {
    const Player& player = ThePlayer();
    int own = 0, guilds = 0;
    for (const auto& [id, place] : player.nationalWarsManager->nationalWarsDict) {
        if (place->ownerID == player.AccountID()) ++own;
        if (place->ownerID != 0 && place->ownerGuildID != 0 && place->ownerGuildID == player.NowGuildID()) ++guilds;
    }
    const auto show = [](Label& label, std::string_view caption, const std::string& value) {
        label.setText(FillText("CaptionAndValue", {{"%caption", Translations::text(caption)}, {"%value", value}}));
    };
    show(*takePlaceCountLabel, "UI440012", concat(own));
    show(*guildTakePlaceCountLabel, "UI440013", formatText("{0:00}%", 100.0 * guilds / NationalWarsRules::placeCount));
    heroIconTexture->Init(TheTables().HeroIDtoIcon(The<PlayerAvatar>().IcontoInt()));
}

void UINationalWars::SetPlaceKing() {
    for (int area = 0; area < Kings.size(); ++area) {
        const Ref<NationalWarsPlace> seat = ThePlayer().nationalWarsManager->SeatOfKing(area);
        Kings[area]->setActive(seat != nullptr);
        if (!seat) continue;
        Kings[area]->getBelow<PlayerPlate>()->Show(seat->ownerName, 0, concat(seat->ownerIconHero));
        Kings[area]->find("guild")->get<Label>()->setText(seat->guildName);
    }
}

void UINationalWars::SetStamina() {
    The<PlayerResources>().fnUpdateNationalWarsUI += {this, &UINationalWars::refreshStamina};
    AddStaminaBtn->onClick += OfferWarStamina;
    ShowStaminaInfoBtn->onPress += {this, &UINationalWars::OnShowStaminaInfo};
    ShowStaminaInfoBtn->onRelease += {this, &UINationalWars::OnCloseStaminaInfo};
}

void UINationalWars::refreshStamina() {
    Stamina->setText(BalanceBar::StaminaText(The<PlayerResources>().noUpdateNationalWarsStamina(),
                                             TheTables().GetSettingInt("MaxNationalWarsStamina")));
}

void UINationalWars::OnShowStaminaInfo() {
    if (!StaminaInfoWindow) StaminaInfoWindow = UIBossStamina::Hang(*this, *AddStaminaBtn, true);
}

void UINationalWars::OnCloseStaminaInfo() {
    if (StaminaInfoWindow) StaminaInfoWindow->OnUndo();
    refreshStamina();
}

#include "game/ui/screens/special/wars/UINationalWarsPlaceDetail.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/RoughDuration.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/Player.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/session/Prompts.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/rankings/PlayerPlate.h"
#include "game/ui/screens/special/HoldingViews.h"

DESCRIBE(UINationalWarsPlaceDetail, Holder, placeNameLabel, playerGuildLabel, playerTeamPowerLabel, teamLeaveTimeLabel,
         flightBtnText, fightBtn, _HeroIcon)

void UINationalWarsPlaceDetail::Init(const Ref<NationalWarsPlace>& place, const Completion::FailureHandler& onRefused) {
    const std::int64_t secondsLeft = (place->endTime - ServerClock::ServerTime()).wholeSeconds();
    const bool isOwn = place->HeldBy() == NationalWarsPlace::Holder::me;
    placeNameLabel->setText(NationalWarsPlace::NameOf(place->id));
    Holder->Show(place->ownerName, place->ownerLevel, concat(place->ownerIconHero));
    playerGuildLabel->setText(place->ownerGuildID == 0 ? Translations::text("UI440103") : place->guildName);
    playerTeamPowerLabel->setText(concat(place->teamPower));
    teamLeaveTimeLabel->setText(secondsLeft > 0 ? Translations::text("UI440115") + RoughTimeLeft(secondsLeft) : "");
    FillRowOf(_HeroIcon, place->heroList,
              [](UIHeroIcon& cell, const Ref<Hero>& hero) { cell.Init(hero, {}, UIHeroIcon::Type::eNormal); });

    flightBtnText->setKey(isOwn ? "UI20045" : "UI440015");
    if (isOwn) fightBtn->onClick.set({this, &UINationalWarsPlaceDetail::OnClose});
    else fightBtn->onClick.set({this, [this, place, onRefused] { Challenge(place, onRefused); }});
}

void UINationalWarsPlaceDetail::Challenge(const Ref<NationalWarsPlace>& place,
                                          const Completion::FailureHandler& onRefused) {
    const Player& player = ThePlayer();
    if (player.nationalWarsManager->placeHeroUse.size() >= player.Heros->GetActiveHeroLists().size())
        return Alert(Translations::text("UI440114"));

    const auto giveUp = [this, onRefused](const std::string& reason) {
        OnClose();
        onRefused(reason);
    };
    const Completion done({}, {this, giveUp});
    HoldingViews::ChooseAttackers(*place, {this, [place, done] { place->ChallengePlace(done); }});
}

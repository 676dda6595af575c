#include "game/ui/screens/special/wars/UINationalWarsPlace.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/screens/special/HoldingViews.h"
#include "game/ui/screens/special/wars/UINationalWarsPlaceDetail.h"
#include "game/ui/screens/special/wars/WarProvince.h"

DESCRIBE(UINationalWarsPlayerIcon, flagButton, flagSprite, iconTexture, nameLabel, placeNameLabel)
DESCRIBE(UINationalWarsPlace, Title, Map, ("private"), areaNum, markers, isNeedRefresh)

namespace {

Color ColorOf(NationalWarsPlace::Holder holder) {
    using enum NationalWarsPlace::Holder;
    if (holder == me) return {0, 0.5f, 1, 1};
    if (holder == sameGuild) return {0.5f, 1, 0, 1};
    return holder == empty ? Color{1, 0.92f, 0.016f, 1} : Color{1, 0, 0, 1};
}

} // namespace

void UINationalWarsPlayerIcon::SetPlayer(const NationalWarsPlace& place) {
    const bool isFree = place.ownerID == 0;
    placeNameLabel->setText(NationalWarsPlace::NameOf(place.id));
    nameLabel->setText(isFree ? Translations::text("UI320020") : place.ownerName);
    nameLabel->setColor(ColorOf(place.HeldBy()));
    flagSprite->setColor(isFree ? Color::white : ColorOf(place.HeldBy()));
    iconTexture->object().setActive(!isFree);
    if (!isFree) iconTexture->Init(TheTables().HeroIDtoIcon(place.ownerIconHero));
}

void UINationalWarsPlace::Init(int areaNum, const Action& onChanged) {
    this->areaNum = areaNum;
    Title->setText(WarProvince::NameOf(areaNum));
    const Ref<SceneObject> map = instantiate(concat("UILocal/Prefabs/NationalWars/Area", areaNum + 1), Map);
    markers = map->allBelow<UINationalWarsPlayerIcon>();
    onClose += {this, [this, onChanged] {
                    if (isNeedRefresh) onChanged();
                }};
    SetPlace();
}

void UINationalWarsPlace::SetPlace() {
    const List<int> placeIDs = NationalWarsRules::areas[areaNum].PlaceIDs();
    for (int i = 0; i < markers.size(); ++i) {
        markers[i]->SetPlayer(*ThePlayer().nationalWarsManager->nationalWarsDict[placeIDs[i]]);
        markers[i]->flagButton->onClick.set({this, [this, placeID = placeIDs[i]] { SetPlaceButton(placeID); }});
    }
}

void UINationalWarsPlace::SetPlaceButton(int placeID) {
    const Ref<NationalWarsPlace> place = ThePlayer().nationalWarsManager->nationalWarsDict[placeID];
    if (place->ownerID == 0)
        HoldingViews::ChooseTeam(Game::UseTeamIndex::NationalWars, {this, [this, place] { Occupy(place); }});
    else if (const auto detail = TheWindows().ShowWindow<UINationalWarsPlaceDetail>(ShowWindowParam::ePage))
        detail->Init(place, Reload());
}

void UINationalWarsPlace::Occupy(const Ref<NationalWarsPlace>& place) {
    const auto moveIn = [this, place] {
        place->SetPlaceToMe();
        ShowChange();
    };
    place->ChallengePlaceResult(true, true, {{this, moveIn}, Reload()});
}

void UINationalWarsPlace::ShowChange() {
    isNeedRefresh = true;
    SetPlace();
}

Completion::FailureHandler UINationalWarsPlace::Reload() {
    return {this, [this](const std::string&) {
                ThePlayer().nationalWarsManager->GetNationaWarsData({this, &UINationalWarsPlace::ShowChange});
            }};
}

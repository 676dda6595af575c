#include "game/ui/screens/special/wars/UINationalWarsOverView.h"

#include "engine/widgets/Widgets.h"
#include "game/model/player/Player.h"
#include "game/model/special/NationalWarsManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/special/wars/WarProvince.h"

DESCRIBE(WarPlaceLine, PlaceName, PlayerName)
DESCRIBE(UINationalWarsOverView, Provinces)

void UINationalWarsOverView::Init() {
    const List<std::string> kings = ThePlayer().nationalWarsManager->GetAreaOwnerList();
    for (int area = 0; area < Provinces.size(); ++area) {
        const SceneObject& card = Provinces[area]->object();
        Provinces[area]->Init(area, {this, &UINationalWarsOverView::Init});
        card.find("King")->setActive(!kings[area].empty());
        card.find("King")->get<Label>()->setText(kings[area]);
        SetPlaceData(*card.getBelow<RowPool>(), area);
    }
}

void UINationalWarsOverView::SetPlaceData(RowPool& lines, int area) {
    const List<int> placeIDs = NationalWarsRules::areas[area].PlaceIDs();
    lines.Show<WarPlaceLine>(placeIDs.size(), [&](WarPlaceLine& line, int i) {
        line.PlaceName->setText(NationalWarsPlace::NameOf(placeIDs[i]));
        line.PlayerName->setText(ThePlayer().nationalWarsManager->nationalWarsDict[placeIDs[i]]->ownerName);
    });
}

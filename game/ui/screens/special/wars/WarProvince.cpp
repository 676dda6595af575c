#include "game/ui/screens/special/wars/WarProvince.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/rules/NationalWarsRules.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/special/wars/UINationalWarsPlace.h"

DESCRIBE(WarProvince, areaButton, areaName, areaOpenLabel, Lock)

std::string WarProvince::NameOf(int area) { return Translations::text(concat("WarArea", area + 1)); }

void WarProvince::Init(int area, const Action& onChanged) {
    const std::string feature = NationalWarsRules::FeatureOf(area);
    const bool isOpen = TheTables().IsSystemOpen(ThePlayer().Level(), feature);
    const std::string lockText = Translations::text(TheTables().mSystemOpenLevelTable.GetValue(feature, "Text", ""));
    areaName->setText(NameOf(area));
    areaOpenLabel->setText(lockText);
    Lock->setActive(!isOpen);
    const auto open = [=] {
        if (!isOpen) Alert(lockText);
        else if (const auto window = TheWindows().ShowWindow<UINationalWarsPlace>(ShowWindowParam::ePage))
            window->Init(area, onChanged);
    };
    areaButton->onClick.set({this, open});
}

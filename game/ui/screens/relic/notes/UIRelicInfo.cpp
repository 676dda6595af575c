#include "game/ui/screens/relic/notes/UIRelicInfo.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/relics/Relic.h"
#include "game/ui/screens/relic/RelicLooks.h"
#include "game/ui/screens/relic/RelicSlot.h"
#include "game/ui/screens/relic/UIRelic.h"

DESCRIBE(UIRelicInfo, m_uirelicSlot, relicName, Level, StarBreakLv, attr, Dattr, Star, lvUPBtn, StarUPBtn, RankUPBtn,
         ("private"), m_uiRelic)

void UIRelicInfo::init(const Ref<Relic>& relic) {
    m_uirelicSlot->Init(*relic);
    relicName->setText(relic->RelicName());
    Level->setText(concat("+", relic->level));
    StarBreakLv->setText(FillText("UI290023", {{"{0}", relic->starBreakLv}}));
    ShowStarRow(*Star, *relic);
    attr->setText(RelicAttributeText(*relic));
    Dattr->setText(RelicFavourText(*relic));

    const auto leadTo = [this, relic](Button& button, void (UIRelic::*tab)(const Ref<Relic>&)) {
        button.onClick.set({this, [this, relic, tab] {
                                ((*m_uiRelic).*tab)(relic);
                                OnClose();
                            }});
    };
    leadTo(*lvUPBtn, &UIRelic::onLv);
    leadTo(*StarUPBtn, &UIRelic::onStar);
    leadTo(*RankUPBtn, &UIRelic::onRank);
}
